export interface RequestTicket {
  /** Right before a request: its number. */
  begin(): number
  /** False when a newer request has overtaken this one, and its answer is to be dropped. */
  isCurrent(ticket: number): boolean
  /** Drops whatever is still under way. */
  invalidate(): void
}

export function createRequestTicket(): RequestTicket {
  let newest = 0
  return {
    begin: () => ++newest,
    isCurrent: (ticket) => ticket === newest,
    invalidate: () => void newest++,
  }
}
