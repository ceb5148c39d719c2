/** A choice in a picker, or a code of the back end with its text. */
export interface Option<V = string | number> {
  value: V
  label: string
  /** Explains the choice under its picker. */
  description?: string
}

/** Maps codes of the back end to texts, such as `{ 1: '在库' }`. The back end may also send codes that are missing here. */
export type TextByCode = Readonly<Record<string, string>>

/** The label of a value; '' if it has none. The number 1 and the text "1" are different values. */
export function labelOf(options: readonly Option<unknown>[] = [], value: unknown): string {
  return options.find((option) => option.value === value)?.label ?? ''
}

export function descOf(options: readonly Option<unknown>[] = [], value: unknown): string {
  return options.find((option) => option.value === value)?.description ?? ''
}

/** The texts for the rows of a picker. */
export function labelsOf(options: readonly Option[] = []): string[] {
  return options.map((option) => option.label)
}

/** The value of a picker's row, by its index. */
export function valueAt<O extends Option>(options: readonly O[] = [], index: unknown): O['value'] | null {
  return options[Number(index)]?.value ?? null
}
