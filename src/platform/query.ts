/** The query of an address as an object. Values are decoded once, so an address in a value keeps its own encoding. */
export function readQuery(address: string): Record<string, string> {
  const start = address.indexOf('?') + 1
  const pairs = start ? address.slice(start).split('&') : []
  return Object.fromEntries(
    pairs.filter(Boolean).map((pair) => {
      const [name = '', ...value] = pair.split('=')
      return [decode(name), decode(value.join('='))]
    }),
  )
}

/** Like `decodeURIComponent`, but doesn't throw: if a text can't be decoded, it is returned unchanged. */
export function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // typed by hand, or never encoded
  }
}

export function withQuery(address: string, fields: object): string {
  const query = Object.entries(fields)
    .map((pair) => pair.map((text) => encodeURIComponent(String(text))).join('='))
    .join('&')
  if (!query) return address
  return `${address}${address.includes('?') ? '&' : '?'}${query}`
}
