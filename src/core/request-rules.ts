/** What an envelope's `code` says. */
export const CODE = { FIELD: 'code', SUCCESS: 1, FAIL: 0, UNAUTH: -1, FORBIDDEN: -2 } as const

export function isWriteMethod(method?: string): boolean {
  return /^(post|put|delete|patch)$/i.test(method ?? '')
}

/** Whether another try may help: the network failed, and no client error (4xx) is named. */
export function shouldRetry(failure?: { errMsg?: string }): boolean {
  if (!failure) return true
  const text = failure.errMsg ?? ''
  return /timeout|fail|network|abort/i.test(text) && !/(^|\D)4\d\d(\D|$)/.test(text)
}
