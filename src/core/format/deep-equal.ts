// For what the phone could keep: texts, numbers, flags, and records and lists of them.

export function copyOf<T extends object>(values: T): T {
  return JSON.parse(JSON.stringify(values)) as T
}

export function isAlike(a: unknown, b: unknown): boolean {
  return JSON.stringify(a) === JSON.stringify(b)
}
