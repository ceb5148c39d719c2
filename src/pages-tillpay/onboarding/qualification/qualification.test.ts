/*
 * Checks how a qualification moves between back-end record, stored draft, form and request body,
 * and which missing field is reported first. TYPED passes all the rules, so a case has to name
 * just the fields that it changes.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import {
  formFrom,
  formFromDraft,
  NO_QUALIFICATION,
  QUALIFICATION_RULES,
  type QualificationForm,
  qualificationBody,
} from './qualification'

const FILE = { ossId: '7', url: 'https://oss.example/7.jpg', name: '大棚.jpg', size: 6 }
const PLACE = { province: '河北省', city: '保定市', district: '徐水区' }
const TYPED: QualificationForm = {
  ...NO_QUALIFICATION,
  ...PLACE,
  certType: 1,
  files: [FILE],
  productCategory: ' 菠菜 ',
  detailAddress: '北屿村 ',
  landArea: '12.5',
}

it('sends numbers as numbers, and leaves out empty fields', () => {
  // The typed '0' must arrive as the number 0, while a remark of one space counts as empty.
  // toEqual ignores keys whose value is undefined, so landType and yieldPerMu may be present
  // without a value.
  expect(qualificationBody({ ...TYPED, outputPerMu: '0', remark: ' ' })).toEqual({
    ...PLACE,
    certType: 1,
    productCategory: '菠菜',
    attachmentUrls: [FILE.url],
    detailAddress: '北屿村',
    landArea: 12.5,
    outputPerMu: 0,
  })
})

it('fills in the form from the back end', () => {
  const files = [{ id: 7, fileUrl: FILE.url, fileName: FILE.name, fileSize: FILE.size }]
  expect(formFrom({ id: 1, certType: 1, landArea: 0, files })).toEqual({
    ...NO_QUALIFICATION,
    certType: 1,
    landArea: '0',
    files: [FILE],
  })
})

it.each([
  { what: 'in the current format', draft: { landArea: '3', files: [FILE] }, files: [FILE] },
  { what: 'of an earlier version', draft: { form: { landArea: '3' }, files: [FILE] }, files: [FILE] },
  { what: 'of an earlier version without attachments', draft: { form: { landArea: '3' } }, files: [] },
])('reads a draft $what', ({ draft, files }) => {
  expect(formFromDraft(draft)).toEqual({ landArea: '3', files })
})

// Four of these changes break two rules at once. The expected message is that of the rule standing
// first in QUALIFICATION_RULES.
it.each([
  [{}, ''],
  [{ certType: null, files: [] }, '请选择证明类型'],
  [{ files: [], productCategory: '' }, '请至少上传一个证明材料'],
  [{ productCategory: ' ', district: '' }, '请输入商品类别'],
  [{ city: '', detailAddress: '' }, '请选择省市和地区'],
  [{ detailAddress: ' ' }, '请输入详细地址'],
])('shows the first missing field of %o', (change, message) => {
  expect(validate({ ...TYPED, ...change }, QUALIFICATION_RULES).message).toBe(message)
})
