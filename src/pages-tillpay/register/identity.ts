/*
 * Checks a typed identity and builds the registration request from it. The card number is tested
 * in the same trimmed, upper-case form in which it is sent.
 */
import type { TillpayRegistration } from '@/api/tillpay'
import { isRequired, type ValidationRules } from '@/core/form/validators'

export type IdentityForm = Required<TillpayRegistration>

export const NO_IDENTITY: IdentityForm = { realName: '', idCard: '', email: '' }

export const IDENTITY_RULES: ValidationRules<IdentityForm> = {
  realName: [{ test: isRequired, msg: '请输入真实姓名' }],
  idCard: [{ test: (idCard) => /^\d{17}[\dX]$/.test(idCard.trim().toUpperCase()), msg: '身份证号格式不正确' }],
  email: [
    {
      test: (email) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim()),
      msg: '邮箱格式不正确',
      // Only the empty string skips the pattern: two spaces count as input and are rejected.
      when: ({ email }) => email,
    },
  ],
}

export function registrationBody({ realName, idCard, email }: IdentityForm): TillpayRegistration {
  return { realName: realName.trim(), idCard: idCard.trim().toUpperCase(), email: email.trim() || undefined }
}
