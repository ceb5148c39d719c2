// Two kinds of rounding on purpose: full amounts go by the value as the phone holds it (2.675, held a trace lower, reads
// 2.67), short ones by whole hundredths (2.68).

/** An amount, price or weight as the back end sends it; words such as "面议" may stand in its place. */
export type Figure = number | string | null | undefined

export function isEmptyValue(value: unknown): boolean {
  return value == null || value === ''
}

export function toNumberOrNull(value: Figure): number | null {
  return isEmptyValue(value) || !Number.isFinite(Number(value)) ? null : Number(value)
}

/** `empty` for nothing, words as they are, numbers as `write` puts them. */
function numberText(value: Figure, empty: string, write: (number: number) => string): string {
  if (isEmptyValue(value)) return empty
  const number = toNumberOrNull(value)
  return number === null ? String(value) : write(number)
}

/** With this many decimals; never "-0.00". */
function fixed(number: number, decimals: number): string {
  return number.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')
}

const withTwoDecimals = (number: number) => fixed(number, 2)
const toHundredths = (number: number) => String(Math.round(number * 100) / 100)
const grouped = (number: number) => withTwoDecimals(number).replace(/\d(?=(\d{3})+\.)/g, '$&,')

// ---- money

/** 12.5 reads 12.50 */
export function formatAmount(amount: Figure): string {
  return numberText(amount, '', withTwoDecimals)
}

export function formatAmountOrDash(amount: Figure): string {
  return numberText(amount, '—', withTwoDecimals)
}

/** 12.50 reads 12.5 */
export function formatAmountShort(amount: Figure): string {
  return numberText(amount, '', toHundredths)
}

/** 1234.5 reads 1,234.50 */
export function formatAmountGrouped(amount: Figure): string {
  return numberText(amount, '', grouped)
}

/** 12.5 reads ￥12.50 */
export function formatYuan(amount: Figure): string {
  return withYuanSign(formatAmount(amount))
}

/** 1234.5 reads ￥1,234.50 */
export function formatYuanGrouped(amount: Figure): string {
  return withYuanSign(formatAmountGrouped(amount))
}

function withYuanSign(text: string): string {
  return text && `￥${text}`
}

/** What a listing asks for: without a price, that is to be agreed. */
export function listPriceText(price: Figure): string {
  return Number(price) ? formatYuan(price) : '面议'
}

/** 3.456 reads 3.46 */
export function formatQuotePrice(price: Figure): string {
  return numberText(price, '—', toHundredths)
}

// ---- other numbers

/** Like a short amount, but null and '' count as 0. */
export function formatDecimal2(number: Figure): string {
  return number === undefined ? '' : numberText(number, '0', toHundredths)
}

export const formatIndexValue = formatAmountOrDash

/** 10.50 reads 10.5; first rounded, when `decimals` is given. */
export function trimNumberText(value: Figure, decimals?: number): string {
  const text = String(value ?? '').trim()
  if (!/^-?\d+\.\d+$/.test(text)) return text
  if (decimals === undefined) return text.replace(/\.?0+$/, '')
  const scale = 10 ** decimals
  return String(Math.round(Number(text) * scale) / scale)
}

/** 12345 kg reads 12.3 */
export function kgToTonText(kilograms: Figure): string {
  const number = toNumberOrNull(kilograms)
  return number === null ? '' : fixed(number / 1000, 1)
}

/** What a badge shows. */
export function formatBadgeCount(count: Figure): string {
  const number = toNumberOrNull(count) ?? 0
  return number > 99 ? '99+' : String(number)
}

// ---- changes in per cent, judged by the one decimal that is shown

/** 1.24 reads +1.2% */
export function formatChangePercent(change: Figure): string {
  return numberText(change, '—', (number) => `${changeSign(number) > 0 ? '+' : ''}${fixed(number, 1)}%`)
}

export function changeSign(change: Figure): number {
  return Math.sign(Number(fixed(toNumberOrNull(change) ?? 0, 1)))
}

/** The class that gives a `.change` its colours. */
export function changeTone(change: Figure): string {
  return bySign(change, 'up', 'flat', 'down')
}

export function changeArrow(change: Figure): string {
  return toNumberOrNull(change) === null ? '' : bySign(change, '↗', '→', '↘')
}

function bySign(change: Figure, up: string, level: string, down: string): string {
  const sign = changeSign(change)
  if (sign === 0) return level
  return sign > 0 ? up : down
}
