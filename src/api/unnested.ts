type MaybeNested<T> = (T & { data?: T }) | null

/** Some answers carry their record one `data` deeper. */
export async function unnested<T>(answer: Promise<MaybeNested<T>>): Promise<T | null> {
  const outer = await answer
  return outer?.data ?? outer
}
