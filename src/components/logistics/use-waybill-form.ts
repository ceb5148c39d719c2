import { shallowRef, watch } from 'vue'
import { fetchWaybill, type Waybill } from '@/api/waybills'
import { type ActionOptions, useActionForm } from '@/core/form/use-sheet-form'
import type { Errand } from '@/core/request/errand'
import type { Measured } from '@/core/form/use-form'
import { useRecord } from '@/core/data/use-record'
import { secondLookAt } from '@/core/action/change-check'
import type { ValidationRules } from '@/core/form/validators'

interface WaybillForm<Form, Answer> {
  /** Whoever takes the step. */
  role: 'merchant' | 'driver'
  /** What he goes by, as `secondLookAt` wants it. */
  facts: (waybill: Waybill) => Readonly<Record<string, string>>
  /** Why the step can't be taken any more; '' while it can. */
  whyNot: (waybill: Waybill) => string
  /** See `secondLookAt`. */
  isDone?: (waybill: Waybill) => boolean
  /** What stands in the fields, as far as the user leaves them alone. */
  start: (waybill: Waybill) => Form
  rules?: ValidationRules<Form>
  send: (form: Form, errand: Errand) => Promise<Answer>
  success: string | ((form: Form, answer: Answer) => string)
  owner: string
  /** See `useForm`. */
  askToLeave?: () => Promise<boolean>
}

/**
 * A step of a waybill that is taken in a sheet, over a list or its page. The other side may act meanwhile: the user is
 * told before his step goes out, and the sheet goes once it can't be taken any more. `waybill` is what was seen last.
 */
export function useWaybillForm<Form extends object, Answer>(
  order: () => Waybill,
  { role, facts, whyNot, isDone, start, ...options }: WaybillForm<Form, Answer> & Measured<Form>,
  emit: ((event: 'outdated') => void) & ((event: 'close') => void),
) {
  const waybill = shallowRef(order())
  const newest = useRecord(() => fetchWaybill(order().id, role))
  watch(order, (row) => (waybill.value = row))
  watch(
    () => newest.value,
    (found) => (waybill.value = found ?? order()),
  )

  const isAsSeen = secondLookAt(newest, facts, { shown: order(), whyNot, isDone })
  async function look(errand: Errand) {
    const isSame = await isAsSeen(errand)
    if (!isSame) emit('outdated') // what lies below the sheet is out of date, too
    return isSame
  }

  const settings = { ...options, start: start(order()), repeatAddsNothing: true, look } as ActionOptions<Form, Answer>
  const form = useActionForm(settings, emit)
  watch(waybill, (found) => form.fill(start(found)))
  watch(
    () => !form.sending.value && whyNot(waybill.value) !== '',
    (isOver) => isOver && emit('close'),
  )

  return { waybill, ...form }
}
