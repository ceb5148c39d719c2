/*
 * Follows a rejected application through the form and back into a request body, to show what is
 * cleaned, converted or left out on the way. The tests chain `formFrom` and
 * `trimmedApplicationBody`, so a fault in either one shows up.
 */
import { expect, it } from 'vitest'
import type { OnboardingApplication } from '@/api/applications'
import { formFrom, trimmedApplicationBody } from './form'

const IDENTITIES = [
  { roleId: 11, identityLabel: '商户（卖方）' },
  { roleId: 13, identityLabel: '采购商（买方）' },
]

/**
 * Holds the values that need care: spaces around name and number, a blank introduction, identities
 * as strings, one of which (99) is not offered, and a business scope with a part that is no
 * number.
 */
const REFUSED: OnboardingApplication = {
  applyId: 1,
  applyType: '2',
  applyStatus: '2',
  subjectType: '2',
  companyName: ' 秦记净菜 ',
  licenseNumber: '91130609MA0000310X ',
  address: '加工区 3 号',
  intro: ' ',
  onboardingRoleIds: ['13', '99'],
  businessScope: '1001,x,1002',
}

it('fills in a rejected application, without identities that are no longer offered', () => {
  expect(trimmedApplicationBody(formFrom(REFUSED, IDENTITIES))).toEqual({
    subjectType: '2',
    companyName: '秦记净菜',
    licenseNumber: '91130609MA0000310X',
    address: '加工区 3 号',
    roleIds: [13],
    businessScope: '1001,1002',
  })
})

it('sends no company data for a person', () => {
  // Same data with the legal form of a person: licence number and address disappear, while name,
  // identities and scope stay.
  const application = trimmedApplicationBody({ ...formFrom(REFUSED, IDENTITIES), subjectType: '1' })
  expect(application).toEqual({ subjectType: '1', companyName: '秦记净菜', roleIds: [13], businessScope: '1001,1002' })
})

it('starts as a company if the application has no legal form', () => {
  expect(formFrom({ ...REFUSED, subjectType: null }, IDENTITIES).subjectType).toBe('3')
})
