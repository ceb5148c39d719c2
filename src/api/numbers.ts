/** The names of all fields in `T` that have the type `number`, including nested fields. */
type NumberIn<T> = T extends readonly (infer Row)[]
  ? NumberIn<Row>
  : T extends object
    ? { [Name in keyof T]-?: NonNullable<T[Name]> extends number ? Name : NumberIn<NonNullable<T[Name]>> }[keyof T]
    : never

/**
 * Converts the named fields to numbers, however deep they are nested. The back end may send 5 as "5", and 1 as true.
 *
 * `names` has to contain at least the fields that have the type `number` in the answer. `total` is not needed, because
 * `getPage` has converted it already.
 */
export async function withNumbers<T>(
  answer: Promise<T>,
  names: Record<Exclude<NumberIn<NoInfer<T>>, 'total'>, boolean>,
): Promise<T> {
  const given = await answer
  toNumbers(given, names)
  return given
}

function toNumbers(value: unknown, names: object): void {
  if (!value || typeof value !== 'object') return
  const record = value as Record<string, unknown>
  for (const [name, part] of Object.entries(record)) {
    if (!(name in names) || typeof part === 'object') toNumbers(part, names)
    else if (part !== '' && Number.isFinite(Number(part))) record[name] = Number(part)
  }
}
