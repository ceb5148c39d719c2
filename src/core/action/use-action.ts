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
  /** The record or row that it is about, as it stands on screen. */
  of: object | null | undefined
  /** What a lost answer puts in doubt as a whole: the auction of a bid, the quotes of which one is taken. */
  among?: object | null
  /** Asked before. */
  ask?: DialogOptions
  /** Before the user binds himself: whether all is still as he has seen it. See `secondLookAt`. */
  look?: Look
  /** Hands the errand on to the write. */
  send: (errand: Errand) => Promise<Answer>
  /** Told afterwards, where nothing else tells it. */
  success?: string | ((answer: Answer) => string)
  /** After a success that closes what is on screen: in the place of its renewal, and no other tap counts until then. */
  leave?: () => unknown
}

/** A tap whose answer was lost. */
interface OpenStep {
  /** As it was loaded then. Once it has come anew, its user sees what has become of the step. */
  record: unknown
  page: string
  /** Which record it is, whatever becomes of it. */
  name: string
  /** What its user saw and was asked. While that is the same, another tap wants the same. */
  sight: string
  errand: Errand
}

let openSteps: OpenStep[] = []
on('fyw:auth:change', () => (openSteps = []))

/**
 * For the buttons of a row or record: asks, sends, tells, and lets `renew` ask for what is on screen anew, also after a
 * refusal or a lost answer, since that may be out of date. The page takes no tap meanwhile, and is free again with the
 * answer. Only a finger that goes on tapping in its place meets nothing: the next row may have come there. Answers whether
 * the action was done; if not, the user has been told why.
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
      openSteps = openSteps.filter((step) => step === former || step.name !== name) // this one undoes them
      answer = await send(errand)
      // What was lost before is known once the page has come anew.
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
    if (isRunning) return false // the second tap of a hasty finger: all others meet the question or the mask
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

/** What changes while nobody acts tells nothing of a record. */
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
 * After a step other buttons come: while `isRenewing` none may take a tap (`inert`), until their user has had a moment to
 * see them. On a slow network the old ones are free again meanwhile.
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

/** For a sheet: what the back end refuses was out of date, and what it has not answered may be by now. What was typed stays. */
export function orRenew<T>(answer: Promise<T>, renew: () => void): Promise<T> {
  answer.catch((error) => isUnauthorized(error) || renew())
  return answer
}

/** The same for a form that its own change would stop: after a lost answer it may send the same words again. */
export function ifRefused<T>(answer: Promise<T>, renew: () => void): Promise<T> {
  answer.catch((error) => isLost(error) || isUnauthorized(error) || renew())
  return answer
}
