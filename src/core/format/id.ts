/** An id of the back end. Send it back as it came, and compare it as text. */
export type Id = string | number

export const isSameId = (a: unknown, b: Id): boolean => String(a) === String(b)

export function includesId(ids: readonly Id[], id: Id): boolean {
  return ids.some((other) => isSameId(other, id))
}

export function toggleId<V extends Id>(ids: readonly V[], id: V): V[] {
  return includesId(ids, id) ? ids.filter((other) => String(other) !== String(id)) : [...ids, id]
}
