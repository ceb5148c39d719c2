/** What every platform function rejects with. Callers tell the causes apart by words in it. */
export interface PlatformFailure {
  errMsg: string
}

/** `failure('scan', 'cancel')` reads "scan:fail cancel". An error of a plugin gives its own words. */
export function failure(action: string, cause: unknown = ''): Error & PlatformFailure {
  const words = cause instanceof Error ? cause.message : String(cause)
  const errMsg = `${action}:fail ${words}`.trim()
  return Object.assign(new Error(errMsg), { errMsg })
}
