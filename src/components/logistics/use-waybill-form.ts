import { shallowRef, watch } from 'vue'
import { fetchWaybill, type Waybill } from '@/api/waybills'
import { createChangeCheck } from '@/core/action/change-check'
import { useRecord } from '@/core/data/use-record'
import type { UnitOptions } from '@/core/form/use-form'
import { type SheetFormOptions, useSheetForm } from '@/core/form/use-sheet-form'
import type { ValidationRules } from '@/core/form/validators'
import type { Errand } from '@/core/request/errand'

interface WaybillForm<Form, Answer> {
  role: 'merchant' | 'driver'
  /** Texts that are compared to find out whether the waybill has changed: see `createChangeCheck`. */
  facts: (waybill: Waybill) => Readonly<Record<string, string>>
  /** Why the action is no longer possible; '' if it still is. */
  whyNot: (waybill: Waybill) => string
  /** See `createChangeCheck`. */
  isDone?: (waybill: Waybill) => boolean
  /** See `createChangeCheck`. */
  hasNoRevision?: boolean
  /**
   * Returns the form's values for a waybill. When a newer version has loaded, it is called again, to update the fields
   * that the user has not changed.
   */
  start: (waybill: Waybill) => Form
  rules?: ValidationRules<Form>
  send: (form: Form, errand: Errand) => Promise<Answer>
  success: string | ((form: Form, answer: Answer) => string)
  /** See `useForm`. */
  draftKey: string
  /** See `useForm`. */
  askToLeave?: () => Promise<boolean>
}

/**
 * A form in a sheet, for an action on a waybill. If the other side has changed the waybill meanwhile, the user sees the
 * changes before anything is sent. The sheet closes when the action is no longer possible.
 *
 * The returned `waybill` is the newest known version.
 */
export function useWaybillForm<Form extends object, Answer>(
  order: () => Waybill,
  { role, facts, whyNot, isDone, hasNoRevision, start, ...options }: WaybillForm<Form, Answer> & UnitOptions<Form>,
  emit: ((event: 'outdated') => void) & ((event: 'close') => void),
) {
  const waybill = shallowRef(order())
  const newest = useRecord(() => fetchWaybill(order().id, role))
  watch(order, (row) => (waybill.value = row))
  watch(
    () => newest.value,
    (found) => (waybill.value = found ?? order()),
  )

  const checkChanges = createChangeCheck(newest, facts, { shown: order(), whyNot, isDone, hasNoRevision })
  async function changeCheck(errand: Errand) {
    const isSame = await checkChanges(errand)
    if (isSame) return true
    form.fillUntouched(start(waybill.value))
    emit('outdated') // the page below the sheet is outdated, too
    return false
  }

  const settings = { ...options, initialValues: start(order()), safeToRepeat: true, changeCheck } as SheetFormOptions<
    Form,
    Answer
  >
  const form = useSheetForm(settings, emit)
  watch(waybill, (found) => form.sending.value || form.fillUntouched(start(found)))
  watch(
    () => !form.sending.value && whyNot(waybill.value) !== '',
    (isOver) => isOver && emit('close'),
  )

  return { waybill, ...form }
}
