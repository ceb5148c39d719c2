import { ref } from 'vue'
import { assertUnchanged, type ChangeCheck } from '@/core/action/change-check'
import { refreshOnFailure } from '@/core/action/use-action'
import { isAnswerLost } from '@/core/request/request'
import { toastOk } from '@/core/ui/feedback'
import type { SubmitGuardOptions } from './submit-guard'
import { type FormOptionsBase, type FormOptions, type UnitOptions, type RepeatOptions, useForm } from './use-form'
import type { ValidationRules } from './validators'

type Shared =
  'initialValues' | 'send' | 'fetchLatest' | 'draftKey' | 'secrets' | 'agreedValues' | 'fieldUnits' | 'askToLeave'

interface SheetFormOptionsBase<Form, Answer> extends SubmitGuardOptions, Pick<FormOptionsBase<Form, Answer>, Shared> {
  rules?: ValidationRules<Form>
  /** Checks before sending that the record is still as the user has seen it. */
  changeCheck?: ChangeCheck
  /** The message after a success; '' if something else shows one. */
  success?: string | ((form: Form, answer: Answer) => string)
  /** Called after a success instead of emitting `outdated`, for instance to open the new record. */
  done?: (answer: Answer) => void
}

export type SheetFormOptions<Form, Answer> = SheetFormOptionsBase<Form, Answer> & RepeatOptions & UnitOptions<Form>

/** A form in a sheet that is open from the start. Closes after a success, and asks before unsent changes are lost. */
export function useSheetForm<Form extends object, Answer>(
  {
    rules = {},
    success = '操作成功',
    changeCheck,
    send,
    done = () => emit('outdated'),
    ...options
  }: SheetFormOptions<Form, Answer>,
  emit: ((event: 'outdated') => void) & ((event: 'close') => void),
) {
  const show = ref(true)
  /**
   * True if an answer was lost. When the sheet closes, the page below then has to show what became of the submission.
   */
  let wasLost = false

  const { confirmLeave, ...form } = useForm<Form, Answer>({
    ...options,
    rules,
    async send(form, errand) {
      if (changeCheck) await assertUnchanged(changeCheck, errand)
      const answer = refreshOnFailure(send(form, errand), () => emit('outdated'))
      answer.catch((error) => (wasLost ||= isAnswerLost(error)))
      return answer
    },
    leave(form, answer, successTextFor) {
      wasLost = false
      const message = typeof success === 'string' ? success : success(form, answer)
      if (message) toastOk(successTextFor(message))
      done(answer)
      return close()
    },
  } satisfies FormOptionsBase<Form, Answer> as FormOptions<Form, Answer>)

  async function close() {
    if (!(await confirmLeave())) return
    show.value = false
    if (wasLost) emit('outdated')
    emit('close')
  }

  return { ...form, show, close }
}
