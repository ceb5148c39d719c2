import type { PlaceNames } from '@/domain/warehouse'

// Texts for goods in the warehouses that the market runs (平台仓).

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

/** 4号监管库 · P01 */
export function storedAtText({ whName, locationNo }: PlaceNames): string {
  return `${whName || '—'} · ${locationNo || '—'}`
}
