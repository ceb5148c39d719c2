/*
 * Checks the texts of a contract without a page: the next step, the state of each signature, the
 * names of both sides, the split into clauses and signing section, and the amount. The contracts
 * are partial on purpose, since fields can be absent or hold a number as a string.
 */
import { expect, it } from 'vitest'
import type { ContractSignRecord, OrderContract } from '@/api/contracts'
import { clausesOf } from '@/components/trade/contract-sections'
import * as texts from './contract-texts'

const PDF = '可下载带电子签章的 PDF'
const NO_PDF = 'PDF 下载即将开放'

// Being in force comes first: in the second row `canSign` is still set, but the PDF counts. In the
// sixth row no signature is required, so nobody waits for the other side.
it.each<[OrderContract, string]>([
  [{ statusText: '已生效', pdfReady: false, canSign: false }, NO_PDF],
  [{ statusText: '合同已完成', pdfReady: true, canSign: true }, PDF],
  [{ statusText: '待签署', pdfReady: true, canSign: true, mySigned: true, signRequired: 1 }, '双方均签署后合同生效'],
  [{ canSign: true }, '双方均签署后合同生效'],
  [{ statusText: '待签署', mySigned: true, signRequired: 1 }, '您已签署，等待对方签署'],
  [{ statusText: '待签署', mySigned: true, signRequired: 0, pdfReady: true }, PDF],
  [{}, NO_PDF],
])('says what happens next for %o', (contract, text) => {
  expect(texts.nextStepText(contract)).toBe(text)
})

// A status of '1' counts as signed, but a `signRequired` of '1' does not count as required. A row
// without `meta` has no signature record at all.
it.each<{ signature?: ContractSignRecord; signRequired?: unknown; isSigned?: boolean; meta?: string; unseen: string }>([
  { signRequired: 1, unseen: '尚未签署' },
  { signRequired: '1', unseen: '免签模式，无需签字' },
  { signature: { partyRole: 'A', signStatus: 0 }, signRequired: 1, meta: '', unseen: '尚未签署' },
  {
    signature: { partyRole: 'A', signStatus: '1', signerName: '林晓禾', signTime: '12-31 04:30' },
    isSigned: true,
    meta: '林晓禾 · 12-31 04:30',
    unseen: '已签署（本次未附手写签名图样）',
  },
  {
    signature: { partyRole: 'A', signStatus: 1, signSourceText: '手机端', ipMask: '111.63.*.*' },
    isSigned: true,
    meta: '手机端 · IP 111.63.*.*',
    unseen: '已签署（本次未附手写签名图样）',
  },
])('describes the signature $signature', ({ signature, signRequired, isSigned = false, meta, unseen }) => {
  // The other side's record comes first, so the buyer's must be found by `partyRole` and not by
  // its position.
  const contract = { signRequired, signRecords: signature && [{ partyRole: 'B' }, signature] } as OrderContract
  const [buyer] = texts.sidesOf(contract)
  expect(buyer!.isSigned).toBe(isSigned)
  expect(buyer!.signature && texts.signatureText(buyer!.signature)).toBe(meta)
  expect(texts.missingSignatureText(contract, buyer!)).toBe(unseen)
})

it('names both sides by their role, and knows which one is the user', () => {
  const contract: OrderContract = { myRole: 'sell', buyer: { roleLabel: '需方', name: '禾汀' }, seller: null }
  expect(texts.sidesOf(contract)).toMatchObject([
    { roleLabel: '需方', name: '禾汀', isMine: false },
    { roleLabel: '乙方（供方 / 出卖人）', isMine: true },
  ])
  // Without `myRole` the user counts as the buyer.
  expect(texts.sidesOf({}).map(({ isMine }) => isMine)).toEqual([true, false])
})

it('separates the clauses from the signing section', () => {
  // The clauses keep their given order and the type of their number. 0, 99, 100 and a missing
  // number are no clauses, and the first of the two sections 99 is the signing section.
  const contract: OrderContract = {
    sections: [{ no: 0 }, { no: '2' }, { no: 1 }, { no: 99, title: '签署' }, { no: 99 }, { no: 100 }, {}],
  }
  expect(clausesOf(contract).map(({ no }) => no)).toEqual(['2', 1])
  expect(texts.signingBlockOf(contract)?.title).toBe('签署')
})

it('shows an amount of 0, and a dash if there is none', () => {
  const amountOf = (contract: OrderContract) => Object.fromEntries(texts.headRows(contract))['合同金额']
  expect(amountOf({ contractAmount: 0 })).toBe('￥0.00')
  expect(amountOf({ contractAmount: '12345.6' })).toBe('￥12,345.60')
  expect(amountOf({ contractAmount: null })).toBe('—')
})
