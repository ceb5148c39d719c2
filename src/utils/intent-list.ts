import { addCartItem } from '@/api/cart'
import type { Id } from '@/core/id'
import { requireLogin } from '@/core/session'
import { toast } from '@/core/ui'

const REPEAT_MS = 5000

// by identifiers as text
const intentAddsInFlight = new Set<string>()
/** When each product was last put on the list. */
const recentIntentAdds = new Map<string, number>()

/** Puts a product on "我的意向", once however often it is tapped. Answers whether it is there now, and tells the user. */
export async function addToIntentList(product?: { productId?: Id; id?: Id } | null): Promise<boolean> {
  const id = product?.productId || product?.id || ''
  const key = String(id)
  if (!key || intentAddsInFlight.has(key)) return false
  if (Date.now() - (recentIntentAdds.get(key) ?? 0) < REPEAT_MS) {
    toast('已在「我的意向」里了', 1500)
    return true
  }
  if (!requireLogin({ tip: '登录后即可加入「我的意向」' })) return false

  intentAddsInFlight.add(key)
  try {
    await addCartItem(id, { showError: false })
    recentIntentAdds.set(key, Date.now())
    toast('已加入我的意向', 1500)
    return true
  } catch (error) {
    const { msg, data } = error as { msg?: string; data?: { msg?: string } | null }
    toast(msg || data?.msg || '加入失败，请重试', 2000)
    return false
  } finally {
    intentAddsInFlight.delete(key)
  }
}

/** For a product that was taken off the list: to add it again is no repeat. */
export function forgetRecentIntentAdd(productId: Id): void {
  recentIntentAdds.delete(String(productId))
}
