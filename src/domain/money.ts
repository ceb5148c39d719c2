import { type Numeric, toNumberOrNull } from '@/core/format/numbers'

// Amounts are calculated in whole numbers: 22.5 斤 at ￥0.59 cost ￥13.28, where floating-point numbers give 13.27. Half a
// cent is rounded up. Values that are not numbers count as 0.

const SCALE = 1_000_000

function inMillionths(figure: Numeric): bigint {
  return BigInt(Math.round((toNumberOrNull(figure) ?? 0) * SCALE))
}

function toCent(value: bigint, scale: bigint): number {
  const half = value < 0n ? -scale / 2n : scale / 2n
  return Number((value * 100n + half) / scale) / 100
}

export function sumMoney(amounts: readonly Numeric[]): number {
  return toCent(
    amounts.reduce((sum, amount) => sum + inMillionths(amount), 0n),
    BigInt(SCALE),
  )
}

export function multiplyPrice(price: Numeric, quantity: Numeric): number {
  return sumPrices([{ price, quantity }])
}

/** What several quantities cost together. Only the total is rounded: twice 0.125 at ￥1 is ￥0.25. */
export function sumPrices(lines: readonly { price: Numeric; quantity: Numeric }[]): number {
  return toCent(
    lines.reduce((sum, { price, quantity }) => sum + inMillionths(price) * inMillionths(quantity), 0n),
    BigInt(SCALE) ** 2n,
  )
}

export function roundMoney(amount: Numeric): number {
  return sumMoney([amount])
}
