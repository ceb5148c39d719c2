/**
 * The error with which most functions in `platform/` reject. Callers look for words like "cancel" in `errMsg` to find
 * the cause.
 */
export interface PlatformFailure {
  errMsg: string
}

/** `failure('scan', 'cancel')` has the text "scan:fail cancel". If the cause is an error, its message is used. */
export function failure(action: string, cause: unknown = ''): Error & PlatformFailure {
  const reason = cause instanceof Error ? cause.message : String(cause)
  const errMsg = `${action}:fail ${reason}`.trim()
  return Object.assign(new Error(errMsg), { errMsg })
}
