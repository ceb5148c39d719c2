/** The fields that a record, or one that lies in it, calls a number. */
type NumberIn<T> = T extends readonly (infer Row)[]
  ? NumberIn<Row>
  : T extends object
    ? { [Name in keyof T]-?: NonNullable<T[Name]> extends number ? Name : NumberIn<NonNullable<T[Name]>> }[keyof T]
    : never

/**
 * Codes, counts and flags may come as text, flags as true and false, too. Those that are named become numbers, however
 * deep they lie: at least all that the answer's type calls so. The total of a page is one already.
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
