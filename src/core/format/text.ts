/** Shows the first three and the last four digits. A number that is masked already stays as it is. */
export function maskPhone(phone: unknown): string {
  const text = String(phone ?? '').trim()
  if (!text || text.includes('*')) return text
  return text.length < 8 ? '****' : `${text.slice(0, 3)}****${text.slice(-4)}`
}

const REGION_PREFIX = /^[^省市区县旗\d]{2,10}省(?:[^市\d]{2,10}市)?(?:[^区县旗\d]{2,12}[区县旗])?[\s,，]*/

/** Removes province (省), city and district from the start of an address. Without a province, nothing is removed. */
export function stripRegionPrefix(address: unknown): string {
  const text = String(address ?? '').trim()
  return text.replace(REGION_PREFIX, '') || text
}

export function escapeHtml(value: unknown): string {
  return String(value ?? '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;')
}

/** Sorts A2 before A10. Other characters are sorted by their Unicode number, since not every phone can sort Chinese. */
export function compareCodes(a: string, b: string): number {
  const [left, right] = [a, b].map((code) => code.toUpperCase().replace(/\d+/g, (digits) => digits.padStart(12, '0')))
  return left === right ? 0 : left! < right! ? -1 : 1
}

/** The text of a message without its title, which many messages repeat at the start. */
export function stripTitlePrefix(title: string | null | undefined, body: string | null | undefined): string {
  const text = body ?? ''
  const [prefix, start] = [(title ?? '').trim(), text.trimStart()]
  if (!prefix || !start.startsWith(prefix)) return text
  return start.slice(prefix.length).replace(/^[\s:：,，、;；.。·—]+/, '') || text
}

/** 2026-12-31T04:30:00.000 → 2026-12-31 04:30:00 */
export function dateTimeText(time: string | null | undefined): string {
  return (time ?? '').replace('T', ' ').slice(0, 19)
}

/** 2026-12-31 04:30 */
export function trimSeconds(time: string | null | undefined): string {
  return dateTimeText(time).slice(0, 16)
}

/** 12-31 04:30 */
export function shortTimeText(time: string | null | undefined): string {
  return trimSeconds(time).slice(5)
}
