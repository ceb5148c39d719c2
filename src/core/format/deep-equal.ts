// For plain JSON data only: texts, numbers, booleans, null, and objects and lists of them. Objects are alike only if
// their keys have the same order.

export function deepClone<T extends object>(values: T): T {
  return JSON.parse(JSON.stringify(values)) as T
}

export function deepEqual(a: unknown, b: unknown): boolean {
  return JSON.stringify(a) === JSON.stringify(b)
}
