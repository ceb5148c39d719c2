import { ref } from 'vue'
import { orRenew } from '@/core/action/use-action'
import type { AttemptOptions } from '@/core/form/submit-guard'
import { type AnyForm, type FormOptions, type Measured, type Traced, useForm } from '@/core/form/use-form'
import { isLost } from '@/core/request/request'
import { assureSeen, type Look } from '@/core/action/change-check'
import { toastOk } from '@/core/ui/feedback'
import type { ValidationRules } from '@/core/form/validators'

type Shared = 'start' | 'send' | 'fetchPresent' | 'owner' | 'secrets' | 'measures' | 'askToLeave'

interface ActionForm<Form, Answer> extends AttemptOptions, Pick<AnyForm<Form, Answer>, Shared> {
  rules?: ValidationRules<Form>
  /** Checks before sending that the record is still as the user has seen it. */
  look?: Look
  /** The message after a success; '' if something else shows one. */
  success?: string | ((form: Form, answer: Answer) => string)
  /** Called after a success instead of emitting `outdated`, for instance to open the new record. */
  done?: (answer: Answer) => void
}

export type ActionOptions<Form, Answer> = ActionForm<Form, Answer> & Traced & Measured<Form>

/** A form in a sheet that is open from the start. Closes after a success, and asks before unsent changes are lost. */
export function useActionForm<Form extends object, Answer>(
  {
    rules = {},
    success = '操作成功',
    look,
    send,
    done = () => emit('outdated'),
    ...options
  }: ActionOptions<Form, Answer>,
  emit: ((event: 'outdated') => void) & ((event: 'close') => void),
) {
  const show = ref(true)
  /** An answer was lost. When the sheet closes, the page below has to show what became of the submission. */
  let wasLost = false

  const { mayLeave, ...form } = useForm<Form, Answer>({
    ...options,
    rules,
    async send(form, errand) {
      if (look) await assureSeen(look, errand)
      const answer = orRenew(send(form, errand), () => emit('outdated'))
      answer.catch((error) => (wasLost ||= isLost(error)))
      return answer
    },
    leave(form, answer, receipt) {
      wasLost = false
      const told = typeof success === 'string' ? success : success(form, answer)
      if (told) toastOk(receipt(told))
      done(answer)
      return close()
    },
  } satisfies AnyForm<Form, Answer> as FormOptions<Form, Answer>)

  async function close() {
    if (!(await mayLeave())) return
    show.value = false
    if (wasLost) emit('outdated')
    emit('close')
  }

  return { ...form, show, close }
}
