import { refreshOnFailure } from '@/core/action/use-action'
import type { PagedList } from '@/core/data/use-paged-list'
import { toastOk } from '@/core/ui/feedback'
import { type FormOptionsBase, type FormOptions, type UnitOptions, useForm } from './use-form'

interface EntryFormOptions<Form, Answer> extends Omit<
  FormOptionsBase<Form, Answer>,
  'success' | 'leave' | 'whereToCheck'
> {
  /** The message after a success; '' if `send` shows one. */
  success: string
  /** Fields to reset after each entry; all by default. The others keep their values for the next one. */
  clearedFields?: readonly (keyof Form & string)[]
  /** The list of earlier entries. It is refreshed after each submission. */
  list: Pick<PagedList<unknown>, 'refresh'>
}

/** A form for several entries in a row, with the earlier ones listed below it. `entry-form` renders both. */
export function useEntryForm<Form extends object, Answer>(options: EntryFormOptions<Form, Answer> & UnitOptions<Form>) {
  const {
    success,
    clearedFields = Object.keys(options.initialValues) as (keyof Form & string)[],
    list,
    ...formOptions
  } = options
  const entryForm = useForm<Form, Answer>({
    ...formOptions,
    whereToCheck: ['下方列表'],
    async send(form, errand) {
      // After a lost answer, the list shows whether the entry was saved.
      const answer = await refreshOnFailure(options.send(form, errand), list.refresh)
      void list.refresh()
      return answer
    },
    leave(_form, _answer, successTextFor): void {
      if (success) toastOk(successTextFor(success))
      entryForm.fillUntouched(
        Object.fromEntries(clearedFields.map((field) => [field, options.initialValues[field]])) as Partial<Form>,
      )
    },
  } satisfies FormOptionsBase<Form, Answer> as FormOptions<Form, Answer>)
  return entryForm
}
