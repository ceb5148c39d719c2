import { reactive, watch } from 'vue'
import { addCartItem, fetchCartIds, removeCartItem } from '@/api/cart'
import type { Id } from '@/core/format/id'
import { createErrand, type Errand } from '@/core/request/errand'
import { isAnswerLost, isUnauthorized, refusalText } from '@/core/request/request'
import { isLoggedIn, markSession } from '@/core/session/current-user'
import { dataEpoch } from '@/core/session/data-epoch'
import { navigateToLogin, requireLogin } from '@/core/session/login-navigation'
import { toast } from '@/core/ui/feedback'
import { type RemoteToggle, useRemoteToggle } from './use-remote-toggle'

const REPEAT_MS = 5000
const LOGIN_TIP = '登录后即可加入「我的意向」'
const ADDED = '已加入我的意向'

// The keys of these collections are product ids as text.
const intentAddsInFlight = new Set<string>()
/** Products whose adding got no answer. Another tap sends the same errand, so that nothing is added twice. */
const unconfirmedAdds = new Map<string, Errand>()
/** When each product was last added, in ms. */
const recentIntentAdds = new Map<string, number>()

/**
 * Adds a product to 我的意向, the list of goods that the user wants to buy. Quick further taps add nothing. Shows the
 * result, and returns true after a success.
 */
export async function addToIntentList(product?: { productId?: Id; id?: Id } | null): Promise<boolean> {
  const id = product?.productId || product?.id || ''
  const key = String(id)
  if (!key || intentAddsInFlight.has(key)) return false
  if (Date.now() - (recentIntentAdds.get(key) ?? 0) < REPEAT_MS) {
    toast('已在「我的意向」里了', 1500)
    return true
  }
  if (!requireLogin({ tip: LOGIN_TIP })) return false

  intentAddsInFlight.add(key)
  try {
    await addIntent(id)
    toast(ADDED, 1500)
    return true
  } catch {
    return false
  } finally {
    intentAddsInFlight.delete(key)
  }
}

/** Adds a product to the list. Rejects after the user has seen the error. */
export async function addIntent(id: Id): Promise<void> {
  const errand = unconfirmedAdds.get(String(id)) ?? createErrand()
  unconfirmedAdds.set(String(id), errand)
  try {
    await addCartItem(id, { showError: false, errand })
    unconfirmedAdds.delete(String(id))
  } catch (error) {
    if (!isAnswerLost(error)) unconfirmedAdds.delete(String(id))
    const isSignedOut = isUnauthorized(error) && !isLoggedIn()
    toast(isSignedOut ? '请先登录' : refusalText(error, '加入失败，请重试'), 2000)
    if (isSignedOut) navigateToLogin()
    throw error
  }
  recentIntentAdds.set(String(id), Date.now())
  setEntry(id, null)
}

/** Call this after a product was removed from the list: it can then be added again at once. */
export function forgetRecentIntentAdd(productId: Id): void {
  recentIntentAdds.delete(String(productId))
  unconfirmedAdds.delete(String(productId))
}

// ---- which products are on the list, for the buttons that show it

/** The id of the list entry, by product id. null if the product is on the list, but the entry's id is not known. */
const entries = reactive(new Map<string, Id | null>())
watch(
  dataEpoch,
  () => {
    entries.clear()
    unconfirmedAdds.clear()
    recentIntentAdds.clear()
  },
  { flush: 'sync' },
)

/** Grows with each change of the list. The answer to a request from before a change is outdated. */
let changes = 0

function setEntry(productId: Id, cartId?: Id | null) {
  changes++
  if (cartId === undefined) entries.delete(String(productId))
  else entries.set(String(productId), cartId)
}

/** Fetches which of these products are on the list. If that fails, they stay as they were. */
export async function markIntents(products: readonly { id: Id }[]): Promise<void> {
  if (!isLoggedIn() || !products.length) return
  const isSameSession = markSession()
  const before = changes
  const ids = products.map(({ id }) => id)
  try {
    const found = await fetchCartIds(ids, { showError: false })
    if (!isSameSession()) return
    if (before !== changes) return await markIntents(products)
    for (const id of ids) entries.delete(String(id))
    for (const { productId, cartId } of found ?? []) entries.set(String(productId), cartId)
  } catch (error) {
    console.warn('[intent] 意向状态没有取到：', error)
  }
}

/** For the button that puts a product on 我的意向. `markIntents` loads whether it is on that list already. */
export function useIntent(product: () => { id: Id }): RemoteToggle {
  const entry = () => entries.get(String(product().id))

  async function remove(errand: Errand) {
    const { id } = product()
    const cartId = entry() ?? (await fetchCartIds([id]))?.[0]?.cartId
    if (cartId) await removeCartItem(cartId, errand)
    setEntry(id)
    forgetRecentIntentAdd(id)
  }

  return useRemoteToggle({
    record: product,
    state: () => entry() !== undefined,
    tip: LOGIN_TIP,
    send: async (on, errand) => {
      await (on ? addIntent(product().id) : remove(errand))
      return on
    },
    messages: [ADDED, '已取消意向'],
  })
}
