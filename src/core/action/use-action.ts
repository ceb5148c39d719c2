import { type Ref, ref, toRaw } from 'vue'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand, type Errand, areKeysValid, wasRepeated } from '@/core/request/errand'
import { isAnswerLost, isUnauthorized } from '@/core/request/request'
import { createRequestTicket } from '@/core/request/request-ticket'
import { confirm, type DialogOptions, hideLoading, loading, modal, toast, toastOk } from '@/core/ui/feedback'
import { on } from '@/platform/events'
import { LONGEST_REFRESH_MS, SEEING_MS, skipTapsDuring } from '@/platform/hasty-taps'
import type { ChangeCheck } from './change-check'

interface Action<Answer> {
  /** The record or row that the action is about, as it is on screen. */
  record: object | null | undefined
  /**
   * The object that the action may change, if that is more than the record: the whole auction for a bid, or all quotes
   * when one is accepted. If the answer is lost, the user is asked before a different action on it.
   */
  affects?: object | null
  /** A confirmation dialog to show first. */
  ask?: DialogOptions
  /** Checks before sending that the record is still as the user has seen it: see `createChangeCheck`. */
  changeCheck?: ChangeCheck
  /** Sends the request. Pass `errand` on to the function of `api/` that writes. */
  send: (errand: Errand) => Promise<Answer>
  /** The message after a success. Leave it out if something else shows one. */
  success?: string | ((answer: Answer) => string)
  /**
   * For actions that close the page or sheet: called after a success, in place of the refresh. Until it has finished,
   * further actions of the same `useAction` are ignored.
   */
  leave?: () => unknown
}

/** An action whose answer was lost. */
interface UnconfirmedAction {
  /**
   * The object on screen that the action may have changed: `affects`, or else the record. A refresh replaces it with a
   * new object, which shows what became of the action.
   */
  affected: unknown
  page: string
  /** The page and the ids of the record. Unlike `affected`, this stays the same after a refresh. */
  recordKey: string
  /**
   * What the user saw, as JSON: the record, the question and the success message. As long as it is the same, another
   * tap means the same action, and sends the same errand.
   */
  fingerprint: string
  errand: Errand
}

let unconfirmedActions: UnconfirmedAction[] = []
on('fyw:auth:change', () => (unconfirmedActions = []))

/**
 * For the buttons of a row or record: asks for confirmation, sends the request and shows a message. Then the page is
 * refreshed, also after a refusal or a lost answer, since it may be outdated. Resolves to true if the action was done.
 * If not, the user has cancelled it or seen why.
 *
 * The page is blocked until the answer comes. During the refresh, only further taps in the same place are ignored:
 * another row may have moved there.
 */
export function useAction(refresh?: () => unknown): <Answer>(action: Action<Answer>) => Promise<boolean> {
  let isRunning = false

  async function run<Answer>(action: Action<Answer>): Promise<'done' | 'failed' | 'cancelled'> {
    const { record, affects = record, ask, changeCheck, send, success } = action
    const affected = toRaw(affects)
    const page = currentPagePath()
    const recordKey = page + idsOf(record)
    const fingerprint = JSON.stringify([page, record, ask, typeof success === 'string' && success], withoutCounters)
    unconfirmedActions = unconfirmedActions.filter(({ errand }) => areKeysValid(errand) && !errand.isOutdated)
    const former = unconfirmedActions.find((other) => other.fingerprint === fingerprint)
    const isInDoubt = affected && unconfirmedActions.some((other) => other !== former && other.affected === affected)
    if (isInDoubt && !(await confirmDespiteDoubt())) return 'failed' // refreshes the page: the dialog has offered that
    if (ask && !(await modal(ask)).confirm) return 'cancelled'

    const errand = former?.errand ?? createErrand()
    let answer: Answer
    let isSent = false
    loading('处理中')
    try {
      if (changeCheck && !(await changeCheck(errand))) return 'cancelled'
      isSent = true
      // Forgets other actions on this record. If the user repeats one of them later, it gets a new errand.
      unconfirmedActions = unconfirmedActions.filter((other) => other === former || other.recordKey !== recordKey)
      answer = await send(errand)
      // Forgets this action, since its answer has come. If the page is refreshed, also forgets all others on it: the
      // user then sees what became of them.
      unconfirmedActions = unconfirmedActions.filter((other) =>
        refresh ? other.page !== page : other.errand !== errand,
      )
    } catch (error) {
      console.warn('[action] 操作失败：', error)
      if (!isSent || isUnauthorized(error)) return 'cancelled'
      if (!isAnswerLost(error)) forget(errand)
      else if (!former) unconfirmedActions.push({ affected, page, recordKey, fingerprint, errand })
      return 'failed'
    } finally {
      hideLoading()
    }
    if (!success) return 'done'
    if (wasRepeated(errand) && refresh) toast('操作已收到，请看当前状态')
    else toastOk(typeof success === 'string' ? success : success(answer))
    return 'done'
  }

  function confirmDespiteDoubt(): Promise<boolean> {
    const answers = { confirmText: '继续', cancelText: refresh && '刷新看看' }
    return confirm('上一步没有收到结果，可能已经成功。', '仍要继续？', answers)
  }

  return async (action) => {
    if (isRunning) return false // a second tap, before the dialog or loading mask appears or during `leave`
    isRunning = true
    let outcome
    try {
      outcome = await run(action)
      if (outcome === 'done') await action.leave?.()
    } finally {
      isRunning = false
    }
    const isDone = outcome === 'done'
    if (outcome !== 'cancelled' && !(isDone && action.leave)) await skipTapsDuring(refresh?.())
    return isDone
  }
}

/** For `JSON.stringify`: leaves out counts and clocks, which change even if nobody acts on the record. */
function withoutCounters(name: string, value: unknown) {
  return /(Count|Seconds|serverTime)$/.test(name) ? undefined : value
}

function idsOf(record: object | null | undefined): string {
  return JSON.stringify(Object.entries(record ?? {}).filter(([name]) => /^id$|(Id|No)$/.test(name)))
}

function forget(errand: Errand) {
  unconfirmedActions = unconfirmedActions.filter((other) => other.errand !== errand)
}

/**
 * For buttons that are replaced by others after an action. Pass `refresh` to `useAction`, and bind `isRefreshing` to
 * `inert`: the buttons are blocked during the refresh, and until the user has had a moment to see the new ones. If the
 * refresh is slow, the old buttons work again meanwhile.
 */
export function useRefreshLock(load: () => Promise<unknown>): {
  isRefreshing: Readonly<Ref<boolean>>
  refresh(): Promise<void>
} {
  const isRefreshing = ref(false)
  const refreshes = createRequestTicket()

  async function refresh() {
    const ticket = refreshes.begin()
    isRefreshing.value = true
    const unlock = () => {
      if (refreshes.isCurrent(ticket)) isRefreshing.value = false
    }
    const limit = setTimeout(unlock, LONGEST_REFRESH_MS)
    await load()
    clearTimeout(limit)
    isRefreshing.value ||= refreshes.isCurrent(ticket)
    setTimeout(unlock, SEEING_MS)
  }

  return { isRefreshing, refresh }
}

/**
 * For requests of sheets and forms: calls `refresh` if the request fails, because the data on screen may be outdated.
 * Does nothing if the session has expired.
 */
export function refreshOnFailure<T>(answer: Promise<T>, refresh: () => void): Promise<T> {
  answer.catch((error) => isUnauthorized(error) || refresh())
  return answer
}

/**
 * Like `refreshOnFailure`, but not after a lost answer. The refreshed data could change or close the form, and the user
 * must be able to send the same values again.
 */
export function refreshOnRefusal<T>(answer: Promise<T>, refresh: () => void): Promise<T> {
  answer.catch((error) => isAnswerLost(error) || isUnauthorized(error) || refresh())
  return answer
}
