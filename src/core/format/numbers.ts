// Numbers are rounded in two ways, on purpose. Those with a fixed number of decimals use `toFixed`: 2.675 becomes 2.67,
// since the phone stores it as slightly less. Those without trailing zeros use `Math.round`: 2.675 becomes 2.68.

/** An amount, price or weight as the back end sends it. It may also be a word such as "面议" (to be agreed). */
export type Numeric = number | string | null | undefined

export function isEmptyValue(value: unknown): boolean {
  return value == null || value === ''
}

export function toNumberOrNull(value: Numeric): number | null {
  return isEmptyValue(value) || !Number.isFinite(Number(value)) ? null : Number(value)
}

/** Formats a number. Returns `empty` if there is no value, and a word such as "面议" unchanged. */
function numberText(value: Numeric, empty: string, format: (number: number) => string): string {
  if (isEmptyValue(value)) return empty
  const number = toNumberOrNull(value)
  return number === null ? String(value) : format(number)
}

/** Like `toFixed`, but never "-0.00". */
function fixed(number: number, decimals: number): string {
  return number.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')
}

const withTwoDecimals = (number: number) => fixed(number, 2)
const toHundredths = (number: number) => String(Math.round(number * 100) / 100)
const grouped = (number: number) => withTwoDecimals(number).replace(/\d(?=(\d{3})+\.)/g, '$&,')

// ---- money

/** 12.5 → 12.50 */
export function formatAmount(amount: Numeric): string {
  return numberText(amount, '', withTwoDecimals)
}

export function formatAmountOrDash(amount: Numeric): string {
  return numberText(amount, '—', withTwoDecimals)
}

/** 12.50 → 12.5 */
export function formatAmountShort(amount: Numeric): string {
  return numberText(amount, '', toHundredths)
}

/** 1234.5 → 1,234.50 */
export function formatAmountGrouped(amount: Numeric): string {
  return numberText(amount, '', grouped)
}

/** 12.5 → ￥12.50 */
export function formatYuan(amount: Numeric): string {
  return withYuanSign(formatAmount(amount))
}

/** 1234.5 → ￥1,234.50 */
export function formatYuanGrouped(amount: Numeric): string {
  return withYuanSign(formatAmountGrouped(amount))
}

function withYuanSign(text: string): string {
  return text && `￥${text}`
}

export function listPriceText(price: Numeric): string {
  return Number(price) ? formatYuan(price) : '面议'
}

/** 3.456 → 3.46 */
export function formatQuotePrice(price: Numeric): string {
  return numberText(price, '—', toHundredths)
}

// ---- other numbers

/** Like `formatAmountShort`, but null and '' count as 0. */
export function formatDecimal2(number: Numeric): string {
  return number === undefined ? '' : numberText(number, '0', toHundredths)
}

export const formatIndexValue = formatAmountOrDash

/** 10.50 → 10.5. With `decimals`, the number is rounded first. */
export function trimNumberText(value: Numeric, decimals?: number): string {
  const text = String(value ?? '').trim()
  if (!/^-?\d+\.\d+$/.test(text)) return text
  if (decimals === undefined) return text.replace(/\.?0+$/, '')
  const scale = 10 ** decimals
  return String(Math.round(Number(text) * scale) / scale)
}

/** 12345 kg → 12.3 */
export function kgToTonText(kilograms: Numeric): string {
  const number = toNumberOrNull(kilograms)
  return number === null ? '' : fixed(number / 1000, 1)
}

/** 100 → 99+ */
export function formatBadgeCount(count: Numeric): string {
  const number = toNumberOrNull(count) ?? 0
  return number > 99 ? '99+' : String(number)
}

// ---- changes in percent. Sign, arrow and colour depend on the rounded number: 0.04 counts as 0.

/** 1.24 → +1.2% */
export function formatChangePercent(change: Numeric): string {
  return numberText(change, '—', (number) => `${changeSign(number) > 0 ? '+' : ''}${fixed(number, 1)}%`)
}

export function changeSign(change: Numeric): number {
  return Math.sign(Number(fixed(toNumberOrNull(change) ?? 0, 1)))
}

/** The CSS class for a change. `elements.css` gives it a colour if the element also has the class `change`. */
export function changeTone(change: Numeric): string {
  return bySign(change, 'up', 'flat', 'down')
}

export function changeArrow(change: Numeric): string {
  return toNumberOrNull(change) === null ? '' : bySign(change, '↗', '→', '↘')
}

function bySign(change: Numeric, up: string, level: string, down: string): string {
  const sign = changeSign(change)
  if (sign === 0) return level
  return sign > 0 ? up : down
}
