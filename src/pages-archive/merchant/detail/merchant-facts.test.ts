/*
 * Checks the contact rows and the licence for archives that lack a profile, full access or
 * certificates.
 */
import { expect, it } from 'vitest'
import type { MerchantArchive } from '@/api/archives'
import { contactRows, licenceOf } from './merchant-facts'

// A missing `fullAccess` grants access, while null and false both empty the licence row. A shop
// phone equal to the contact phone is not repeated.
it.each<[MerchantArchive, string, string]>([
  [{}, '联系电话', '—'],
  [{}, '营业执照', '待补录'],
  [{ fullAccess: null }, '营业执照', ''],
  [{ profile: { licenseNumber: '9113' } }, '营业执照', '查看营业执照'],
  [{ profile: { licenseNumber: '9113' }, fullAccess: false }, '营业执照', ''],
  [{ profile: { contactPhone: '138****0001' } }, '联系电话', '138****0001'],
  [{ profile: { storePhone: '5120001' } }, '商户电话', '****'],
  [{ profile: { storePhone: '13800000001', contactPhone: '13800000001' } }, '商户电话', ''],
])('for %o, shows %s as "%s"', (archive, name, text) => {
  expect(contactRows(archive).find(([label]) => label === name)?.[1]).toBe(text)
})

it('finds the business licence among the certificates, by type or by name', () => {
  // A decoy: it has a number and a picture, but neither its type nor its name is that of a
  // business licence.
  const food = { certType: '食品经营许可证', certNo: 'JY1', fileUrl: 'a.jpg' }
  // Here `certName` holds the company's name, which serves when there is no profile.
  const byType = { certType: '营业执照', certName: '秦记蔬菜', certNo: '9113', certUrl: 'b.jpg' }
  // Here `certName` is only the kind of paper, so the company name has to come from the profile.
  const byName = { certType: '1', certName: '营业执照', url: 'c.jpg' }
  const profile = { companyName: '青垄禾', licenseNumber: '9114' }
  expect(licenceOf({ certifications: [food, byType] })).toEqual({
    picture: 'b.jpg',
    companyName: '秦记蔬菜',
    licenceNumber: '9113',
  })
  expect(licenceOf({ profile, certifications: [food, byName] })).toEqual({
    picture: 'c.jpg',
    companyName: '青垄禾',
    licenceNumber: '9114',
  })
  expect(licenceOf({ certifications: [food] })).toEqual({ picture: '', companyName: '—', licenceNumber: '—' })
})
