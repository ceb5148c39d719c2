import type { BookingMerchantContact, PlatformMerchantMatch, MerchantBody } from '@/api/booking-contacts'
import { clearAutofilled } from '@/core/form/autofill'
import { isPhone, isRequired, type ValidationRules } from '@/core/form/validators'

type MerchantForm = ReturnType<typeof formFrom>

export function formFrom(merchant?: BookingMerchantContact) {
  return {
    merchantName: merchant?.merchantName ?? '',
    phone: merchant?.phone ?? '',
    contactName: merchant?.contactName ?? '',
    traderType: String(merchant?.traderType || '1'),
    /** The code of the merchant's company, with the name and phone number that it belongs to. */
    trader: {
      code: merchant?.traderCode ?? '',
      merchantName: merchant?.merchantName ?? '',
      phone: merchant?.phone ?? '',
    },
    stallName: merchant?.stallName ?? '',
    stallCode: merchant?.stallCode ?? '',
    /** What was filled in from the phone number. It is removed when the number changes. */
    brought: {} as { contactName?: string },
  }
}

/**
 * The code of the company, which no field shows. '' if the user has changed the name or number since: the code may
 * belong to another merchant.
 */
function traderCodeOf({ trader, ...form }: MerchantForm): string {
  const isSame = (['merchantName', 'phone'] as const).every(
    (field) => !trader[field] || trader[field].trim() === form[field].trim(),
  )
  return isSame ? trader.code : ''
}

export function merchantBody(merchant: MerchantForm): MerchantBody {
  const { brought: _, trader: __, ...form } = merchant
  return {
    ...form,
    traderCode: traderCodeOf(merchant),
    merchantName: form.merchantName.trim(),
    phone: form.phone.trim(),
    contactName: form.contactName.trim(),
    stallName: form.stallName.trim(),
  }
}

export const MERCHANT_RULES: ValidationRules<MerchantForm> = {
  merchantName: [{ test: isRequired, msg: '请填写商户名称' }],
  phone: [{ test: isPhone, msg: '商户电话格式不正确（11 位手机号）', when: ({ phone }) => phone.trim() }],
}

/** The form for a merchant that the user has looked up. It replaces everything that was typed before. */
export function formFromMatch(match: PlatformMerchantMatch): MerchantForm {
  const { traderName: merchantName, tenantCode, traderCode, ...rest } = match
  return formFrom({ ...rest, id: '', merchantName, traderCode: tenantCode || traderCode })
}

/** The fields to fill in from merchants with the typed phone number. What the form already contains stays. */
export function patchForMatches(matches: readonly PlatformMerchantMatch[], form: MerchantForm): Partial<MerchantForm> {
  const phone = form.phone.trim()
  const match = matches.find((match) => match.phone === phone) ?? matches[0]
  const brought = match?.contactName && !form.contactName.trim() ? { contactName: match.contactName } : {}
  const trader = match?.tenantCode && !traderCodeOf(form) && { code: match.tenantCode, merchantName: '', phone }
  return { ...brought, brought, ...(trader && { trader }) }
}

/** Changes the phone number. What the former number had filled in is removed, unless the user has changed it since. */
export function patchForPhone(phone: string, form: MerchantForm): Partial<MerchantForm> {
  return { ...clearAutofilled(form, form.brought), phone, brought: {} }
}
