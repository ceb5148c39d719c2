import { type Ref, ref, toRaw } from 'vue'
import { createErrand, type Errand, isRemembered, wasRepeated } from '@/core/request/errand'
import { isLost, isUnauthorized } from '@/core/request/request'
import type { Look } from '@/core/action/change-check'
import { currentPagePath } from '@/core/session/session'
import { createRequestTicket } from '@/core/request/request-ticket'
import { confirm, type DialogOptions, hideLoading, loading, modal, toast, toastOk } from '@/core/ui/feedback'
import { on } from '@/platform/events'
import { LONGEST_RENEWAL_MS, SEEING_MS, skipTapsDuring } from '@/platform/hasty-taps'

interface Action<Answer> {
  /** The record or row that the action is about, as it is on screen. */
  of: object | null | undefined
  /**
   * What a lost answer leaves in doubt, if that is more than the record itself: the whole auction after a bid, or all
   * quotes after one was accepted. Before further actions on it, the user is asked whether to go on.
   */
  among?: object | null
  /** A confirmation dialog to show first. */
  ask?: DialogOptions
  /** Checks before sending that the record is still as the user has seen it: see `secondLookAt`. */
  look?: Look
  /** Sends the request. Pass `errand` on to the function of `api/` that writes. */
  send: (errand: Errand) => Promise<Answer>
  /** The message after a success. Leave it out if something else shows one. */
  success?: string | ((answer: Answer) => string)
  /**
   * For actions that close the page or sheet: called after a success, in place of the refresh. Other taps are ignored
   * until it has finished.
   */
  leave?: () => unknown
}

/** An action whose answer was lost. */
interface OpenStep {
  /** What was on screen, compared by identity: a record that was loaded again shows what became of the action. */
  record: unknown
  page: string
  /** The page and the ids of the record, which stay the same when the record changes. */
  name: string
  /**
   * What the user saw, as JSON: the record, the question and the success message. As long as it is the same, another
   * tap means the same action, and sends the same errand.
   */
  sight: string
  errand: Errand
}

let openSteps: OpenStep[] = []
on('fyw:auth:change', () => (openSteps = []))

/**
 * For the buttons of a row or record: asks for confirmation, sends the request and shows a message. Then the page is
 * refreshed, also after a refusal or a lost answer, since it may be outdated. Resolves to true if the action was done.
 * If not, the user has been told why.
 *
 * The page is blocked until the answer comes. During the refresh, only further taps in the same place are ignored:
 * another row may have moved there.
 */
export function useAction(renew?: () => unknown): <Answer>(action: Action<Answer>) => Promise<boolean> {
  let isRunning = false

  async function run<Answer>(action: Action<Answer>): Promise<'done' | 'refused' | 'open'> {
    const { of, among = of, ask, look, send, success } = action
    const record = toRaw(among)
    const page = currentPagePath()
    const name = page + identifiersOf(of)
    const sight = JSON.stringify([page, of, ask, typeof success === 'string' && success], withoutCounters)
    openSteps = openSteps.filter(({ errand }) => isRemembered(errand))
    const former = openSteps.find((step) => step.sight === sight)
    const isInDoubt = record && openSteps.some((step) => step !== former && step.record === record)
    if (isInDoubt && !(await insists())) return 'refused'
    if (ask && !(await modal(ask)).confirm) return 'open'

    const errand = former?.errand ?? createErrand()
    let answer: Answer
    let isSent = false
    loading('处理中')
    try {
      if (look && !(await look(errand))) return 'open'
      isSent = true
      // This action replaces earlier ones on the same record.
      openSteps = openSteps.filter((step) => step === former || step.name !== name)
      answer = await send(errand)
      // After the refresh, the page shows what became of earlier actions.
      openSteps = openSteps.filter((step) => (renew ? step.page !== page : step.errand !== errand))
    } catch (error) {
      console.warn('[action] 操作失败：', error)
      if (!isSent || isUnauthorized(error)) return 'open'
      if (!isLost(error)) forget(errand)
      else if (!former) openSteps.push({ record, page, name, sight, errand })
      return 'refused'
    } finally {
      hideLoading()
    }
    if (!success) return 'done'
    if (wasRepeated(errand) && renew) toast('操作已收到，请看当前状态')
    else toastOk(typeof success === 'string' ? success : success(answer))
    return 'done'
  }

  function insists(): Promise<boolean> {
    const answers = { confirmText: '继续', cancelText: renew && '刷新看看' }
    return confirm('上一步没有收到结果，可能已经成功。', '仍要继续？', answers)
  }

  return async (action) => {
    if (isRunning) return false // a hasty second tap; later ones meet the question or the loading mask
    isRunning = true
    let outcome
    try {
      outcome = await run(action)
      if (outcome === 'done') await action.leave?.()
    } finally {
      isRunning = false
    }
    const isDone = outcome === 'done'
    if (outcome !== 'open' && !(isDone && action.leave)) await skipTapsDuring(renew?.())
    return isDone
  }
}

/** For `JSON.stringify`: leaves out counts and clocks, which change although nobody has acted on the record. */
function withoutCounters(name: string, value: unknown) {
  return /(Count|Seconds|serverTime)$/.test(name) ? undefined : value
}

function identifiersOf(record: object | null | undefined): string {
  return JSON.stringify(Object.entries(record ?? {}).filter(([name]) => /^id$|(Id|No)$/.test(name)))
}

function forget(errand: Errand) {
  openSteps = openSteps.filter((step) => step.errand !== errand)
}

/**
 * For buttons that are replaced by others after an action. Bind the flag to `inert`: it blocks them during the refresh,
 * and until the user has had a moment to see the new ones. If the refresh is slow, the old buttons work again
 * meanwhile.
 */
export function useRenewal(load: () => Promise<unknown>): {
  isRenewing: Readonly<Ref<boolean>>
  renew(): Promise<void>
} {
  const isRenewing = ref(false)
  const renewals = createRequestTicket()

  async function renew() {
    const ticket = renewals.begin()
    isRenewing.value = true
    const free = () => {
      if (renewals.isCurrent(ticket)) isRenewing.value = false
    }
    const limit = setTimeout(free, LONGEST_RENEWAL_MS)
    await load()
    clearTimeout(limit)
    isRenewing.value ||= renewals.isCurrent(ticket)
    setTimeout(free, SEEING_MS)
  }

  return { isRenewing, renew }
}

/**
 * For requests of a sheet: if one fails, refreshes the page below. After a refusal, that page was outdated; after a
 * lost answer, it may be outdated now. The sheet keeps its typed values.
 */
export function orRenew<T>(answer: Promise<T>, renew: () => void): Promise<T> {
  answer.catch((error) => isUnauthorized(error) || renew())
  return answer
}

/**
 * Like `orRenew`, but only after a refusal. For forms that close or show an error once their own change is visible:
 * after a lost answer, the user must still be able to send the same values again.
 */
export function ifRefused<T>(answer: Promise<T>, renew: () => void): Promise<T> {
  answer.catch((error) => isLost(error) || isUnauthorized(error) || renew())
  return answer
}
