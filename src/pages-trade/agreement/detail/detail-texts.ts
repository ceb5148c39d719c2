import type { Agreement, AgreementMarketPrice, AgreementTerm } from '@/api/agreements'
import { daysText, priceText, quantityText, unitPrice } from '@/components/trade/agreement-texts'
import { AGREEMENT_TERM_STATUS_OPTIONS, optionLabel } from '@/domain/agreement-const'
import type { AgreementFile } from './agreement-file'

// ---- the user's side, and the prices

const SIDES: Readonly<Record<string, string>> = { BUYER: '我是买方', SELLER: '我是卖方', PLATFORM: '平台' }

/** The user's side of the agreement: buyer, seller, or 平台 for the market's staff. '' for everybody else. */
export function sideText({ mySide }: Agreement): string {
  return SIDES[mySide ?? ''] ?? ''
}

/** The price of an agreement, for `price-text`. `lead` is a text to show before it. */
export function execPriceOf({ agreementMode, execPrice, unitName }: Agreement): {
  lead?: string
  text: string
  unit?: string
} {
  if (agreementMode === 1) return unitPrice(execPrice, unitName || '')
  return Number(execPrice) ? { lead: '起议 ', ...unitPrice(execPrice, unitName || '') } : { text: '逐期议定' }
}

export function marketText(market: AgreementMarketPrice | null, unitName?: string | null): string {
  const { sampleCount, avgPrice, windowDays, note } = market ?? {}
  if (!(Number(sampleCount) > 0) || !(Number(avgPrice) > 0)) return note || '暂无同品种近期成交'
  return `近期均价 ${priceText(avgPrice)}/${unitName || '单位'}（样本 ${sampleCount} 笔 · 近 ${windowDays ?? 30} 天）`
}

// ---- the next step, and the terms

interface NextStep {
  kind: 'accept' | 'talks' | 'sign' | 'signed' | 'supply'
  title: string
  text: string
  /** Whether it is the user's turn. */
  isMine?: boolean | null
}

const STEP_ACCEPT: NextStep = {
  kind: 'accept',
  title: '等你应约',
  text: '对方发起后需要你接单，接单后双方议定条款',
  isMine: true,
}
const STEP_SIGN: NextStep = {
  kind: 'sign',
  title: '待双方签署',
  text: '双方各签一次，签完即生效并按供货周期自动拆期',
  isMine: true,
}
const STEP_SIGNED: NextStep = {
  kind: 'signed',
  title: '本方已签，等待对方签署',
  text: '对方签完后合约自动生效，并按供货周期拆期',
}
const STEP_SUPPLY: NextStep = {
  kind: 'supply',
  title: '合约生效中',
  text: '按供货周期逐期供货，每期价格确认后才能开单',
}

export function nextStepOf({ agreement, terms }: AgreementFile): NextStep | undefined {
  if (agreement.pendingMyAccept) return STEP_ACCEPT
  switch (agreement.agreementStatus) {
    case 0:
      return { kind: 'talks', title: '条款协商中', ...talksHint(agreement, terms[0]) }
    case 1:
      return agreement.mySigned ? STEP_SIGNED : STEP_SIGN
    case 2:
      return STEP_SUPPLY
  }
}

function talksHint({ mine }: Agreement, current?: AgreementTerm): Pick<NextStep, 'text' | 'isMine'> {
  if (isToDecide(current)) return { text: '对方提了一版条款，同意后由发起方定稿', isMine: true }
  if (isAgreed(current)) return { text: '双方已同意这版条款，由发起方定稿', isMine: mine }
  if (!current?.mine) return { text: '先把关键条款提出来，双方都同意后定稿' }
  if (current.termStatus === 2) return { text: '你提的那版被驳回了，改完再提一版', isMine: true }
  return { text: '你提的那版等对方确认' }
}

/** Whether the user has to accept or reject the version that the other side has proposed. */
export function isToDecide(current?: AgreementTerm): boolean {
  return current?.termStatus === 0 && !current.mine
}

/**
 * The latest proposal and the latest answer of the other side, for `createChangeCheck`. The user has to have seen both
 * before proposing another version.
 */
export function otherSideFacts({ terms }: AgreementFile): Record<string, string> {
  const proposed = terms.find(({ mine }) => !mine)
  const answered = terms.find(({ mine, termStatus }) => mine && termStatus)
  const { versionNo, termStatus, rejectRemark } = answered ?? {}
  const answer = [`第 ${versionNo} 版${optionLabel(AGREEMENT_TERM_STATUS_OPTIONS, termStatus)}`, rejectRemark]
  return { ...termFacts(proposed), 对方答复: answered ? answer.filter(Boolean).join('：') : '' }
}

/** The current version of the terms, for `createChangeCheck`: what the user accepts, rejects or makes final. */
export function currentTerms({ terms: [current] }: AgreementFile): Record<string, string> {
  return termFacts(current)
}

function termFacts(term?: AgreementTerm): Record<string, string> {
  if (!term) return {}
  const { versionNo, execPrice, totalQty, startDate, endDate, termsText } = term
  return {
    条款版本: `第 ${versionNo} 版`,
    执行价: priceText(execPrice),
    合约总量: quantityText(totalQty),
    合约期: daysText(startDate, endDate),
    补充说明: termsText || '',
  }
}

export function isAgreed(current?: AgreementTerm): boolean {
  return current?.termStatus === 1
}

// ---- renewing, terminating and cancelling

export function operationsOf(agreement: Agreement) {
  const status = agreement.agreementStatus
  const isParty = sideText(agreement) !== ''
  const canRenew = Boolean(agreement.mine) && [2, 3, 5].includes(status)
  return {
    canRenew,
    canTerminate: isParty && status === 2,
    canCancel: isParty && status < 2,
    note: canRenew
      ? '续签会生成一份新合约（直接进「待签」），本份合约保持不变'
      : status === 3
        ? '合约已到期，续签由发起方办理'
        : '',
  }
}
