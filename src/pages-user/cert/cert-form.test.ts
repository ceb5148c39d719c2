/*
 * Checks the certificate form without a page: the first error that validation reports, how a
 * stored certificate fills the form, which name a tapped type brings along, and what is sent. Most
 * cases start from `LICENCE`, which is valid as it stands, and change just the field in question.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { CERT_RULES, type CertForm, certBody, formFrom, nameFor } from './cert-form'

const LICENCE = { certId: 1, certType: 1, certName: '营业执照', validEnd: '2030-06-30 00:00:00', fileId: 7 }

// Two rows break two rules at once, and expect the message of the upper field. They fix the order
// in which errors are reported: type, name, picture.
it.each<{ error: string; change: Partial<CertForm> }>([
  { error: '', change: {} },
  { error: '请选择资质类型', change: { certType: null, certName: '' } },
  { error: '请填写资质名称', change: { certName: ' ', files: [] } },
  { error: '请上传证照照片', change: { files: [] } },
])('reports "$error" for $change', ({ error, change }) => {
  expect(validate({ ...formFrom(LICENCE), ...change }, CERT_RULES).message).toBe(error)
})

it.each([{ fileId: 7 }, { certUrl: '/a.jpg' }, { fileUrl: '/a.jpg' }])(
  'fills in a picture even if only %j is known',
  (cert) => {
    expect(formFrom(cert).files).toHaveLength(1)
  },
)

// A typed name survives a tap on the same type, but not a change of type: the last row has a name
// typed for type 1, and type 2 replaces it by its label.
it.each([
  { chosen: null, typed: '', type: 2, name: '食品经营许可证' },
  { chosen: 2, typed: '熟食许可证', type: 2, name: '熟食许可证' },
  { chosen: 2, typed: '', type: 2, name: '食品经营许可证' },
  { chosen: 1, typed: '熟食许可证', type: 2, name: '食品经营许可证' },
])('names the type $type "$name" if "$typed" was typed for the type $chosen', ({ chosen, typed, type, name }) => {
  const form = { ...formFrom(), certType: chosen, certName: typed }
  expect(nameFor({ value: type, label: '食品经营许可证' }, form)).toBe(name)
})

it.each([
  { certNo: '', sent: undefined },
  { certNo: '  ', sent: '' },
  { certNo: ' JY113 ', sent: 'JY113' },
])('sends the number "$certNo" as $sent', ({ certNo, sent }) => {
  expect(certBody({ ...formFrom(LICENCE), certNo })).toEqual({
    certType: 1,
    certName: '营业执照',
    certNo: sent,
    validEnd: '2030-06-30',
    fileId: 7,
  })
})
