import type { PlaceNames } from '@/domain/warehouse'

// Texts for goods in the market's own warehouse (平台监管仓).

/** 洛川红富士 · 80毫米 */
export function storedGoodsText({
  cargoName,
  specText,
}: {
  cargoName?: string | null
  specText?: string | null
}): string {
  return [cargoName || '—', specText].filter(Boolean).join(' · ')
}

/** 平台监管仓 · P01 */
export function storedAtText({ whName, locationNo }: PlaceNames): string {
  return `${whName || '—'} · ${locationNo || '—'}`
}
