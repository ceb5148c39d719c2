type MaybeNested<T> = (T & { data?: T }) | null

/** Some answers have their record nested in `data`. This returns the record in either case. */
export async function unnested<T>(answer: Promise<MaybeNested<T>>): Promise<T | null> {
  const outer = await answer
  return outer?.data ?? outer
}
