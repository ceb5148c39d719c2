import { type FormOptions, useForm } from '@/core/form/use-form'
import { deepClone } from '@/core/format/deep-equal'
import { type DraftOptions, useDraft } from './use-draft'

/** A form that publishes something new, with a draft in the back end, or edits what has been published. */
export function usePublishForm<Form extends object, Answer, Payload extends { form: object }>(
  options: FormOptions<Form, Answer> & {
    /** True for a form that edits what has been published. Such a form has no draft in the back end. */
    edits: boolean
    draft: DraftOptions<Form, Payload>
  },
) {
  const { edits, send } = options
  const draft = useDraft<Form, Payload>(options.draft, () => publishForm)
  const publishing: FormOptions<Form, Answer> = {
    ...options,
    send(form, errand) {
      const values = deepClone(form) // `publish` looks for the draft before it sends, and the form may change meanwhile
      return draft.publish(() => send(values, errand))
    },
    askToLeave: draft.askToLeave,
    savedDraft: draft,
  }
  const publishForm: ReturnType<typeof useForm<Form, Answer>> = useForm<Form, Answer>(edits ? options : publishing)
  return { ...publishForm, draft }
}
