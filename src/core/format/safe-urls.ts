// Texts that come from outside and are to be opened or shown: scripts can be written as addresses too.

/** The parsed address of a page or file on the web, or null. */
export function webAddress(text: string): URL | null {
  const address = parse(text)
  return address && /^https?:$/.test(address.protocol) ? address : null
}

/** The address of a picture, also one of the app's own or one that was just taken; '' for anything else. */
export function pictureAddress(text: string | null | undefined): string {
  const protocol = text && parse(text, 'https://app')?.protocol
  return protocol && /^(https?|blob|data):$/.test(protocol) ? text : ''
}

function parse(text: string, base?: string): URL | null {
  try {
    return new URL(text, base)
  } catch {
    return null
  }
}
