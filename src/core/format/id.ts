/** An identifier of the back end: sent back as it came, compared as text. */
export type Id = string | number

export function includesId(ids: readonly Id[], id: Id): boolean {
  return ids.some((other) => String(other) === String(id))
}

/** Without this one, or with it at the end. */
export function toggleId<V extends Id>(ids: readonly V[], id: V): V[] {
  return includesId(ids, id) ? ids.filter((other) => String(other) !== String(id)) : [...ids, id]
}
