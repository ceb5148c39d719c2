import type { ApplicationBody, IdentityOption } from '@/api/applications'
import type { ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { needsBusinessScope, SUBJECT_TYPE_PERSON } from '@/domain/applications'

/** The form with which a company or person applies to join the market. */
export interface ApplicationForm {
  roleIds: Id[]
  businessScope: number[]
  subjectType: string
  companyName: string
  licenseNumber: string
  marketStall: string
  address: string
  intro: string
}

export const NEW_APPLICATION: ApplicationForm = {
  roleIds: [],
  businessScope: [],
  subjectType: '3',
  companyName: '',
  licenseNumber: '',
  marketStall: '',
  address: '',
  intro: '',
}

export function isPerson({ subjectType }: Pick<ApplicationForm, 'subjectType'>): boolean {
  return subjectType === SUBJECT_TYPE_PERSON
}

/** Checks identities and business scope only. Each page checks name and credit code itself, with its own messages. */
export function identityRules(identities: () => readonly IdentityOption[]) {
  return {
    roleIds: [{ test: (roleIds) => roleIds.length, msg: '请至少选择一个入驻身份' }],
    businessScope: [
      {
        test: (scopes) => scopes.length,
        msg: '请选择主营范围（蔬菜 / 水果，可全选）',
        when: ({ roleIds }) => needsBusinessScope(identities(), roleIds),
      },
    ],
  } satisfies ValidationRules<ApplicationForm>
}

/** The body of the request. Includes the business scope even if none of the chosen identities needs one. */
export function applicationBody(form: ApplicationForm): ApplicationBody {
  const { subjectType, companyName, licenseNumber, marketStall, address, intro, roleIds, businessScope } = form
  return {
    subjectType,
    companyName,
    marketStall: marketStall.trim() || undefined,
    roleIds,
    businessScope: businessScope.join(',') || undefined,
    ...(!isPerson(form) && {
      licenseNumber,
      address: address.trim() || undefined,
      intro: intro.trim() || undefined,
    }),
  }
}
