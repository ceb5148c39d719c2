/** A choice of a picker, or a code of the back end with its words. */
export interface Option<V = string | number> {
  value: V
  label: string
  /** Explains the choice under its picker. */
  description?: string
}

/** Words by code, looked up with whatever code a record carries. */
export type TextByCode = Readonly<Record<string, string>>

/** "" for a value without an entry. The number 1 and the text "1" are different values. */
export function labelOf(options: readonly Option<unknown>[] = [], value: unknown): string {
  return options.find((option) => option.value === value)?.label ?? ''
}

export function descOf(options: readonly Option<unknown>[] = [], value: unknown): string {
  return options.find((option) => option.value === value)?.description ?? ''
}

/** The rows of a picker. */
export function labelsOf(options: readonly Option[] = []): string[] {
  return options.map((option) => option.label)
}

/** What a picker's row stands for. */
export function valueAt<O extends Option>(options: readonly O[] = [], index: unknown): O['value'] | null {
  return options[Number(index)]?.value ?? null
}
