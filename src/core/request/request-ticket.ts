/** Numbers the requests for the same data, so that only the newest answer is used. */
export interface RequestTicket {
  /** Call this right before a request. Returns its number. */
  begin(): number
  /** False if a newer request has begun: ignore the answer of this one. */
  isCurrent(ticket: number): boolean
  /** Makes all running requests outdated: their answers will be ignored. */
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
