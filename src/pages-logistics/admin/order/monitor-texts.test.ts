/*
 * Checks the route and the detail rows of a monitored waybill, above all what they show when
 * places or contacts are missing.
 */
import { expect, it } from 'vitest'
import type { Waybill } from '@/api/waybills'
import { monitoredEnds, monitoredRows } from './monitor-texts'

const LONG_HAUL = { transportType: 'LONG_HAUL' }

// In the last case, the cities are ignored because the waybill isn't marked as a long haul.
it.each<[Partial<Waybill>, string]>([
  [{ ...LONG_HAUL, originCity: '保定', originZone: 'A区', destCity: '北京', destZone: 'B区' }, '保定 → 北京'],
  [{ ...LONG_HAUL, originZone: 'A区', destZone: 'B区' }, 'A区 → B区'],
  [LONG_HAUL, '— → —'],
  [{ originCity: '保定', destCity: '北京' }, '— → 场内转运'],
])('shows the route of %j: %s', (fields, route) => {
  expect(monitoredEnds({ id: 1, ...fields }).join(' → ')).toBe(route)
})

// A detail that repeats its zone loses it: 'A区' with ' A区12号' gives 'A区 12号', and '丰台区8号' after 北京
// gives '北京 8号'. The weight '2.50' is shown as 2.5.
it.each<[Partial<Waybill>, string[]]>([
  [
    {
      originZone: 'A区',
      originDetail: ' A区12号',
      cargoName: '西瓜',
      weightTon: '2.50',
      packageCount: 5,
      destPhone: '1',
    },
    ['西瓜 2.5吨 5件', 'A区 12号', '场内转运', '立即取货', '1'],
  ],
  [
    { ...LONG_HAUL, destCity: '北京', destZone: '丰台区', destDetail: '丰台区8号' },
    ['—', '—', '北京 8号', '立即取货', '—'],
  ],
])('shows the details of %j', (fields, values) => {
  expect(monitoredRows({ id: 1, ...fields }).map(([, value]) => value)).toEqual(values)
})
