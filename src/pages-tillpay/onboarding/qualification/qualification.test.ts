import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import {
  formFrom,
  formFromDraft,
  NO_QUALIFICATION,
  QUALIFICATION_RULES,
  type QualificationForm,
  qualificationFrom,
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

it('sends numbers as numbers, and nothing for what is empty', () => {
  expect(qualificationFrom({ ...TYPED, outputPerMu: '0', remark: ' ' })).toEqual({
    ...PLACE,
    certType: 1,
    productCategory: '菠菜',
    attachmentUrls: [FILE.url],
    detailAddress: '北屿村',
    landArea: 12.5,
    outputPerMu: 0,
  })
})

it('begins with what the back end has', () => {
  const files = [{ id: 7, fileUrl: FILE.url, fileName: FILE.name, fileSize: FILE.size }]
  expect(formFrom({ id: 1, certType: 1, landArea: 0, files })).toEqual({
    ...NO_QUALIFICATION,
    certType: 1,
    landArea: '0',
    files: [FILE],
  })
})

it.each([
  { what: 'as it is kept now', draft: { landArea: '3', files: [FILE] }, files: [FILE] },
  { what: 'with its attachments beside the form', draft: { form: { landArea: '3' }, files: [FILE] }, files: [FILE] },
  { what: 'without attachments', draft: { form: { landArea: '3' } }, files: [] },
])('takes a draft $what', ({ draft, files }) => {
  expect(formFromDraft(draft)).toEqual({ landArea: '3', files })
})

it.each([
  [{}, ''],
  [{ certType: null, files: [] }, '请选择证明类型'],
  [{ files: [], productCategory: '' }, '请至少上传一个证明材料'],
  [{ productCategory: ' ', district: '' }, '请输入商品类别'],
  [{ city: '', detailAddress: '' }, '请选择省市和地区'],
  [{ detailAddress: ' ' }, '请输入详细地址'],
])('tells of %o what is missing first', (change, message) => {
  expect(validate({ ...TYPED, ...change }, QUALIFICATION_RULES).message).toBe(message)
})
