type MaybeNested<T> = (T & { data?: T }) | null

/** Resolves to the record in an answer. Some answers contain it in `data`, others are the record themselves. */
export async function unnested<T>(answer: Promise<MaybeNested<T>>): Promise<T | null> {
  const outer = await answer
  return outer?.data ?? outer
}
