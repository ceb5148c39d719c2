// Checks for URLs from outside: a `javascript:` URL must never be opened or rendered.

/** The parsed URL if it starts with http(s), otherwise null. */
export function parseWebUrl(text: string): URL | null {
  const address = parseUrl(text)
  return address && /^https?:$/.test(address.protocol) ? address : null
}

/**
 * The URL of a picture if it is safe to show, otherwise ''. Files of the app itself and photos just taken (`blob:`,
 * `data:`) are allowed, too.
 */
export function safeImageUrl(text: string | null | undefined): string {
  const protocol = text && parseUrl(text, 'https://app')?.protocol
  return protocol && /^(https?|blob|data):$/.test(protocol) ? text : ''
}

function parseUrl(text: string, base?: string): URL | null {
  try {
    return new URL(text, base)
  } catch {
    return null
  }
}
