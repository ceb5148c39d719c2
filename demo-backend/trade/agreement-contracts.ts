/*
 * Writes the framework contract of a supply agreement and takes the signatures of its two parties.
 * The contract isn't stored: agreementContractOf composes its sections from the agreement's
 * present data on each request, and adds who has signed. Signing checks the submission, keeps the
 * result in seals and then records the signature on the agreement itself. Sample signatures that
 * predate the start have no seal, so their details come from fixed texts.
 */
import { Hono, type Context } from 'hono'
import type { AgreementContract, ContractSection } from '@/api/contracts'
import type { SignSubmission } from '@/api/signing'
import { deliveryText } from '@/components/trade/order-texts'
import type { Id } from '@/core/format/id'
import { formatYuan } from '@/core/format/numbers'
import {
  AGREEMENT_MODE_OPTIONS,
  AGREEMENT_PAY_TIMING_OPTIONS,
  AGREEMENT_PLAN_PERIOD_OPTIONS,
  AGREEMENT_SETTLE_PERIOD_OPTIONS,
  optionLabel,
} from '@/domain/agreement-const'
import { checkSignature } from '../accounts/signing'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { fingerprint } from '../fingerprint'
import { companyOf, perMarket, type Market } from '../market'
import type { Demo } from '../session'
import {
  AGREEMENT_STATUS,
  type DemoAgreement,
  agreementToChange,
  hasSigned,
  ownAgreement,
  type Party,
  signAgreement,
  termsOf,
} from './agreements'

const PAGE = '/pages-trade/agreement/contract'

export const TOUR: Tour[] = [
  { url: `${PAGE}?id=4503`, as: '06', note: '待我签' },
  { url: `${PAGE}?id=4503`, as: '26', note: '等对方' },
  { url: `${PAGE}?id=4501`, as: '27', note: '已生效' },
  { url: PAGE, as: '02', note: '缺参数' },
]

export const WRITES: Write[] = [
  {
    url: `${PAGE}?id=4503`,
    as: '06',
    open: '签署协议',
    secrets: { 身份核验: 'fyw123456' },
    tap: ['确认签署'],
    look: ({ agreements }) => agreements.find(({ agreementId }) => agreementId === 4503)!.agreementStatus,
    result: AGREEMENT_STATUS.IN_FORCE,
  },
]

/**
 * The order here is the order of the signature records: buyer first, then seller.
 */
const PARTIES = [
  { party: 'BUYER', role: 'A', name: '甲方（采购方）' },
  { party: 'SELLER', role: 'B', name: '乙方（供货方）' },
] as const

/** The signatures that were made since the back end started, by agreement and side: "4503 BUYER". */
const seals = perMarket(() => new Map<string, ReturnType<typeof checkSignature>>())

export const routes = new Hono<Demo>()

routes.get('/app/trade/agreement/contract', async (c) => ok(c, await agreementContractOf(c)))

routes.post('/app/trade/agreement/contract/sign', async (c) => {
  const { agreementId, ...submission } = await c.req.json<SignSubmission & { agreementId: Id }>()
  // Signing is possible only while the agreement waits for signatures. Talks, agreements in force
  // and ended ones are turned away here.
  const { market, agreement, by } = agreementToChange(c, agreementId, [AGREEMENT_STATUS.TO_SIGN])
  // The platform can read the contract but is no party to it. Ruling it out here also narrows
  // by.side to the two parties for the lines below.
  if (by.side === 'PLATFORM' || hasSigned(agreement, by.side)) refuse('您已签署过这份协议')
  // checkSignature runs before the seal is stored and before signAgreement, so a submission that
  // it rejects leaves the agreement unsigned.
  seals(market).set(`${agreement.agreementId} ${by.side}`, checkSignature(c, submission))
  signAgreement(market, agreement, by)
  return ok(c, null)
})

export async function agreementContractOf(c: Context<Demo>): Promise<AgreementContract> {
  const { market } = c.var
  const { agreement, side } = ownAgreement(c, c.req.query('id'))
  const { agreementNo, agreementStatus, buyerSignTime = '', sellerSignTime = '', startDate } = agreement
  // There is no contract text while the terms are still being discussed, since the sections would
  // change with them.
  if (agreementStatus === AGREEMENT_STATUS.TALKS) refuse('条款定稿后生成框架协议')
  if (agreementStatus === AGREEMENT_STATUS.CANCELLED) refuse('合约已取消，协议不再签署')
  // The same sections are shown and fingerprinted, so the short hash changes with any change of
  // their text. Signatures and their times aren't part of it.
  const sections = sectionsOf(market, agreement)
  // A party that hasn't signed adds an empty list, so the length of the result is the number of
  // signatures, as in "1/2".
  const signRecords = PARTIES.flatMap(({ party, role, name }) => signatureOf(market, agreement, party, role, name))
  // One signature isn't enough: the contract counts as valid once both times are filled in.
  const isValid = Boolean(buyerSignTime && sellerSignTime)
  return {
    contractName: '农产品长期供货框架协议',
    statusText: isValid ? '已生效' : '待签署',
    contractNo: agreementNo.replace('CX', 'KJ'),
    effectiveDateText: isValid ? startDate : undefined,
    esignStatusText: `${signRecords.length}/2 方已签署`,
    signRequired: 1,
    signRequiredText: '双方电子签署',
    contractStatus: isValid ? 2 : 1,
    hashShort: await fingerprint(JSON.stringify(sections)),
    myRole: side === 'BUYER' ? 'A' : 'B',
    mySigned: hasSigned(agreement, side),
    canSign: agreementStatus === AGREEMENT_STATUS.TO_SIGN && side !== 'PLATFORM' && !hasSigned(agreement, side),
    pdfReady: isValid,
    signRecords,
    sections,
  }
}

/**
 * Returns a list of one record or none, which lets the caller use flatMap to drop parties that
 * haven't signed.
 */
function signatureOf(market: Market, agreement: DemoAgreement, party: Party, partyRole: string, partyRoleText: string) {
  if (!hasSigned(agreement, party)) return []
  const { agreementId, buyerSignTime, buyerTenantCode, sellerSignTime, sellerTenantCode } = agreement
  const [signTime, code] = party === 'BUYER' ? [buyerSignTime, buyerTenantCode] : [sellerSignTime, sellerTenantCode]
  // The signer is looked up as the contact person of the company, not taken from the signature.
  const signerName = companyOf(market, code)?.contactUserName
  const how = { signMethodText: '登录密码', signSourceText: '手机端', ipMask: '111.63.*.*' }
  // The seal is spread last so that the details of a real signature replace the fixed ones. For a
  // sample signature the lookup gives undefined, which adds nothing.
  return [{ partyRole, partyRoleText, signTime, signerName, ...how, ...seals(market).get(`${agreementId} ${party}`) }]
}

/**
 * Reads the agreement's terms but not its signature times, so the text doesn't depend on who has
 * signed.
 */
function sectionsOf(market: Market, agreement: DemoAgreement): ContractSection[] {
  const { buyerTenantCode, sellerTenantCode, varietyText, specText, totalQty, unitName, execPrice } = agreement
  const [buyer, seller] = [buyerTenantCode, sellerTenantCode].map((code) => companyOf(market, code)?.companyName)
  const { agreementMode, startDate, endDate, planPeriod, settlePeriod, payTiming, deliveryType, deliveryAddr } =
    agreement
  // Only the first entry of the terms is used. If it has no text, the clause 其他约定 is left out.
  const [agreed] = termsOf(market, agreement)
  // Mode 1 has one price for the whole term. In other modes the price is agreed for each period,
  // so the contract can't name a figure.
  const price = agreementMode === 1 ? `${formatYuan(execPrice)}/${unitName}` : '每期执行价由双方在期次计划中确认'
  // The order of the keys is the order of the clauses, and their numbers follow from it. 违约责任 is
  // number 11 if 其他约定 is present, and 10 if not.
  const clauses: Record<string, string> = {
    协议双方: `甲方：${buyer}\n乙方：${seller}`,
    标的物: [varietyText, specText].filter(Boolean).join('，'),
    合约期: `${startDate} 至 ${endDate}。`,
    合约总量: `${totalQty}${unitName}，以实际签收的数量结算。`,
    价格: `${optionLabel(AGREEMENT_MODE_OPTIONS, agreementMode)}：${price}。`,
    供货周期: `${optionLabel(AGREEMENT_PLAN_PERIOD_OPTIONS, planPeriod)}，乙方按期开具供货单，甲方确认后供货。`,
    交付方式: `${deliveryText(deliveryType)}，${deliveryAddr || '乙方档口'}。`,
    验收: '甲方收货时当场清点、验看，有异议的当日提出。',
    结算: `${optionLabel(AGREEMENT_SETTLE_PERIOD_OPTIONS, settlePeriod)}，${optionLabel(AGREEMENT_PAY_TIMING_OPTIONS, payTiming)}。`,
    ...(agreed?.termsText && { 其他约定: agreed.termsText }),
    违约责任: '一方违约的，赔偿对方因此受到的直接损失。',
    不可抗力: '因不可抗力不能履行的，应及时通知对方并提供证明，未供的期次顺延或跳过。',
    提前终止: '一方可以说明原因提前终止，已供过货的期次不受影响。',
    协议生效: '自双方电子签署之日起生效。',
  }
  const numbered = Object.entries(clauses).map(([title, body], index) => ({ no: index + 1, title, body }))
  // The fixed number 99 keeps the signature section last, however many clauses come before it.
  return [...numbered, { no: 99, title: '签署', body: `甲方：${buyer}\n乙方：${seller}` }]
}
