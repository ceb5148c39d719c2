import { orRenew } from '@/core/action/use-action'
import { type AnyForm, type FormOptions, type Measured, useForm } from '@/core/form/use-form'
import type { PagedList } from '@/core/data/use-paged-list'
import { toastOk } from '@/core/ui/feedback'

interface EntryOptions<Form, Answer> extends Omit<AnyForm<Form, Answer>, 'success' | 'leave' | 'seenIn'> {
  /** The message after a success; '' if `send` shows one. */
  success: string
  /** Fields to reset after each entry; all by default. The others keep their values for the next one. */
  empties?: readonly (keyof Form & string)[]
  /** The list of earlier entries. It is refreshed after each submission. */
  list: Pick<PagedList<unknown>, 'refresh'>
}

/** A form for several entries in a row, with the earlier ones listed below it. `entry-form` renders both. */
export function useEntryForm<Form extends object, Answer>(options: EntryOptions<Form, Answer> & Measured<Form>) {
  const { success, empties = Object.keys(options.start) as (keyof Form & string)[], list, ...formOptions } = options
  const made = useForm<Form, Answer>({
    ...formOptions,
    seenIn: ['下方列表'],
    async send(form, errand) {
      const answer = await orRenew(options.send(form, errand), list.refresh) // the entry may exist despite the error
      void list.refresh()
      return answer
    },
    leave(_form, _answer, receipt): void {
      if (success) toastOk(receipt(success))
      made.fill(Object.fromEntries(empties.map((field) => [field, options.start[field]])) as Partial<Form>)
    },
  } satisfies AnyForm<Form, Answer> as FormOptions<Form, Answer>)
  return made
}
