/*
 * Turns a merchant record, in which every field may be missing, into one step: a call that the
 * user confirms, otherwise the shop page, otherwise a message.
 */
import type { Id } from '@/core/format/id'
import { toast } from '@/core/ui/feedback'
import { dialPhone } from './dial-phone'
import { openPage } from './router'

interface Merchant {
  name?: string | null
  linkman?: string | null
  phone?: string | null
  shopId?: Id | null
}

/** Calls the merchant, or opens their shop if there is no phone number. */
export function contactMerchant({ name, linkman, phone, shopId }: Merchant): void {
  // A number of blanks counts as missing, so the shop is tried next.
  const number = phone?.trim()
  if (number) {
    // Without `linkman`, the text is the phone line alone, with no empty line above it.
    const content = [linkman && `联系人：${linkman}`, `联系电话：${number}`].filter(Boolean).join('\n')
    void dialPhone(number, { title: name || '联系商户', content })
  } else if (shopId) void openPage('/pages-trade/shop/index', { shopId })
  else toast('该商户未填写联系电话')
}
