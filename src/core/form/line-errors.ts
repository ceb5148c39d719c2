import { computed, type Ref } from 'vue'
import type { ValidationRule } from './validators'

/** What is wrong with a line of a form, and in which field. */
export type LineError<Line> = readonly [field: keyof Line & string, message: string]

/** Returns the first error of a line, or a falsy value if there is none. */
type FindError<Line> = (
  line: Line,
  index: number,
  lines: readonly Line[],
) => LineError<Line> | false | '' | null | undefined

/**
 * A validation rule for all lines of a form: `lines: [lineRule(lineError)]`. Its message is the one for the first
 * invalid line. `useLineErrors` shows it at the right field.
 */
export function lineRule<Line>(findError: FindError<Line>): ValidationRule<unknown, readonly Line[]> {
  return {
    test: (lines) => !firstError(lines, findError),
    msg: (_, lines) => firstError(lines, findError)?.message ?? '',
  }
}

function firstError<Line>(lines: readonly Line[], findError: FindError<Line>) {
  for (const [index, line] of lines.entries()) {
    const error = findError(line, index, lines)
    if (error) return { index, field: error[0], message: error[1] }
  }
}

/**
 * Finds the line and the field that an error belongs to: `const errorAt = useLineErrors(form, errors, lineError)`,
 * and in a line `:error="errorAt(index, 'quantity')"`. Pass `name` if the form's field with the lines is not called
 * `lines`.
 */
export function useLineErrors<Line, Name extends string = 'lines'>(
  form: Readonly<Record<NoInfer<Name>, readonly Line[]>>,
  errors: Ref<{ [Field in NoInfer<Name>]?: string }>,
  findError: FindError<Line>,
  name = 'lines' as Name,
): (index: number, field: keyof Line & string) => string {
  const shownError = computed(() => {
    const message = errors.value[name]
    const error = message ? firstError(form[name], findError) : undefined
    return error?.message === message ? error : undefined
  })
  return (index, field) =>
    shownError.value?.index === index && shownError.value.field === field ? shownError.value.message : ''
}
