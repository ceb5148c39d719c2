/*
 * Checks the labels of roles, stages and statuses, above all what codes without a label and blank
 * values turn into.
 */
import { expect, it } from 'vitest'
import { paperStatus, rolesText, stageText, supplementText } from './paper-texts'

// Spaces around a code do not matter, and a code without a label stays in the list.
it.each([
  ['MERCHANT, BANK', '商户、银行'],
  ['MERCHANT,XYZ ', '商户、XYZ'],
  ['', '—'],
  [null, '—'],
])('reads the roles "%s" as "%s"', (roles, text) => expect(rolesText(roles)).toBe(text))

it('shows an unknown stage as its code, and an unknown status as 待上传', () => {
  expect(['REGISTER', 'XYZ', null].map(stageText)).toEqual(['登记', 'XYZ', '—'])
  // The code may be text or a number.
  expect(['2', 9, 7, null].map((status) => paperStatus(status).text)).toEqual(['待补正', '不适用', '待上传', '待上传'])
})

// With a count of 0 the reason stays hidden. The deadline is shown without its seconds.
it.each([
  [
    { supplementCount: 1, rejectReason: '缺少盖章页', supplementDeadline: '2026-05-06 18:00:00' },
    '待补正第 1 次 · 缺少盖章页 截止 2026-05-06 18:00',
  ],
  [{ supplementCount: '2' }, '待补正第 2 次'],
  [{ supplementCount: 0, rejectReason: '缺少盖章页' }, ''],
])('says why a document was sent back: %o', (paper, text) =>
  expect(supplementText({ documentId: 1, ...paper })).toBe(text),
)
