import { computed, type Ref } from 'vue'
import type { ValidationRule } from '@/core/form/validators'

/** What is wrong with a line of a form, and in which field. */
export type LineFault<Line> = readonly [field: keyof Line & string, message: string]

/** Returns the first error of a line, or a falsy value if there is none. */
type FaultOf<Line> = (
  line: Line,
  index: number,
  lines: readonly Line[],
) => LineFault<Line> | false | '' | null | undefined

/**
 * A validation rule for all lines of a form: `lines: [lineRule(faultOfLine)]`. Its message is the one for the first
 * invalid line. `useLineErrors` shows it at the right field.
 */
export function lineRule<Line>(faultOf: FaultOf<Line>): ValidationRule<unknown, readonly Line[]> {
  return {
    test: (lines) => !firstFault(lines, faultOf),
    msg: (_, lines) => firstFault(lines, faultOf)?.message ?? '',
  }
}

function firstFault<Line>(lines: readonly Line[], faultOf: FaultOf<Line>) {
  for (const [index, line] of lines.entries()) {
    const fault = faultOf(line, index, lines)
    if (fault) return { index, field: fault[0], message: fault[1] }
  }
}

/**
 * Finds the line and the field that an error belongs to: `const errorAt = useLineErrors(form, errors, faultOfLine)`,
 * and in a line `:error="errorAt(index, 'quantity')"`. Pass `name` if the form's field with the lines is not called
 * `lines`.
 */
export function useLineErrors<Line, Name extends string = 'lines'>(
  form: Readonly<Record<NoInfer<Name>, readonly Line[]>>,
  errors: Ref<{ [Field in NoInfer<Name>]?: string }>,
  faultOf: FaultOf<Line>,
  name = 'lines' as Name,
): (index: number, field: keyof Line & string) => string {
  const shown = computed(() => {
    const message = errors.value[name]
    const fault = message ? firstFault(form[name], faultOf) : undefined
    return fault?.message === message ? fault : undefined
  })
  return (index, field) => (shown.value?.index === index && shown.value.field === field ? shown.value.message : '')
}
