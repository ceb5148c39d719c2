import type { ApplicationBody, IdentityOption, OnboardingApplication } from '@/api/applications'
import { type ApplicationForm, applicationBody, NEW_APPLICATION } from '@/components/account/application-form'
import { businessScopesOf, chosenIdentities } from '@/domain/applications'

/**
 * The form for correcting an application. Identities (such as 商户 or 采购商) that the market no longer offers are left out:
 * the user could neither see nor remove them.
 */
export function formFrom(former: OnboardingApplication, identities: readonly IdentityOption[]): ApplicationForm {
  return {
    roleIds: chosenIdentities(identities, former.onboardingRoleIds ?? []).map(({ roleId }) => roleId),
    businessScope: businessScopesOf(former.businessScope),
    subjectType: String(former.subjectType || NEW_APPLICATION.subjectType),
    companyName: former.companyName ?? '',
    licenseNumber: former.licenseNumber ?? '',
    marketStall: former.marketStall ?? '',
    address: former.address ?? '',
    intro: former.intro ?? '',
  }
}

export function trimmedApplicationBody(form: ApplicationForm): ApplicationBody {
  const { companyName, licenseNumber } = form
  return applicationBody({ ...form, companyName: companyName.trim(), licenseNumber: licenseNumber.trim() })
}
