/*
 * Checks how values of the market reports become texts: tonnes, titles, notes and cells.
 */
import { expect, it } from 'vitest'
import type { MarketReportKey, MarketReportRow } from '@/api/warehouse-reports'
import type { Numeric } from '@/core/format/numbers'
import { formatTonnes, rowTexts } from './market-reports'

// The limit applies before rounding: 99.96 is below 100, so it keeps a decimal and reads 100.0.
it.each<[tonnes: Numeric, text: string]>([
  [0, '0.0'],
  ['12.345', '12.3'],
  [99.96, '100.0'],
  [100.4, '100'],
  [null, '—'],
  ['', '—'],
  ['面议', '—'],
])('%s tonnes read %s', (tonnes, text) => {
  expect(formatTonnes(tonnes)).toBe(text)
})

// Titles end after ten characters. An empty title field falls back to the cargo, then to the
// warehouse, then to a dash. Billing notes name the price unit instead of the owner.
it.each<[MarketReportKey, MarketReportRow, title: string, note: string]>([
  ['stock', { cargoName: '冰糖心红富士苹果八十毫米', ownerName: '明珂鲜果' }, '冰糖心红富士苹果八十', '货主：明珂鲜果'],
  ['inout', { statDate: '2026-12-30 04:00:00' }, '2026-12-30', ''],
  ['op', { assignUserName: '', whName: '1号冷藏库' }, '1号冷藏库', ''],
  ['op', {}, '—', ''],
  [
    'billing',
    { statDate: '2026-12-30', ownerName: '明珂鲜果', priceUnit: '元/吨·天' },
    '2026-12-30',
    '计价单位：元/吨·天',
  ],
])('shows the title and the note of a row of the report %s', (key, row, title, note) => {
  expect(rowTexts(row, key)).toMatchObject({ title, note })
})

it('shows a dash for missing values', () => {
  const { cells } = rowTexts({ batchNo: '', lossQuantity: '1.2300', overageQuantity: null }, 'loss')
  // Text fields come before numbers, and numbers lose their trailing zeros.
  expect(cells.map(({ label, text }) => `${label} ${text}`)).toEqual(['批次 —', '报损 1.23', '报溢 —'])
})
