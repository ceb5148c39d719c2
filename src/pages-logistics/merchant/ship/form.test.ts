/*
 * Exercises the transport form as plain data, with no page or back end. The tests start from
 * `newDemand` or from the completed long haul `FILLED` and change single fields. They then pass
 * the result to the rules, to `patchForTransportType` or to `demandBody`. The fixed `NOW` goes to
 * functions that accept a time, while `DEMAND_RULES` reads the real clock.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import {
  DEMAND_RULES,
  demandBody,
  patchForTransportType,
  isPast,
  newDemand,
  suggestedCargo,
  defaultUnitOf,
} from './form'

/**
 * Months count from 0, so this is 31 December 2026, 15:31 local time. The next morning falls in
 * another year.
 */
const NOW = new Date(2026, 11, 31, 15, 31)

const FILLED = {
  ...newDemand({ scene: '1' }),
  originDetail: 'A12档口',
  originContact: '秦家旺',
  originPhone: '13800000001',
  destDetail: '北京市丰台区槐序中央厨房',
  destContact: '厨房值班',
  destPhone: '13800000027',
  cargoName: '西兰花',
  weightTon: '0.6',
  vehicleRequirement: '4.2米冷藏车',
  freight: '420',
}

it('takes over the data of an order, but not the kind of transport', () => {
  const query = { scene: '1', orderNo: 'DD005', cargoName: '西兰花', destAddr: '北京', weightTon: '2.50' }
  // An `orderId` outweighs `scene` '1', which alone would mean a long haul.
  expect(newDemand({ ...query, orderId: '4005' })).toMatchObject({
    transportType: 'IN_MARKET',
    cargoName: '西兰花',
    destDetail: '北京',
    weightTon: '2.5',
    remark: '来源订单 DD005',
  })
  // Without an `orderId`, `newDemand` drops the order's other values too, so not even `orderNo`
  // reaches the remark.
  expect(newDemand(query)).toMatchObject({ transportType: 'LONG_HAUL', cargoName: '', remark: '' })
})

it.each([
  [{}, ''],
  [{ freight: '0' }, ''], // 0: to be agreed
  [{ freight: '' }, 'freight'],
  [{ freight: '4.2.0' }, 'freight'],
  [{ freight: '-5' }, 'freight'],
  [{ weightTon: '一吨' }, 'weightTon'],
  [{ destContact: ' ' }, 'destContact'],
  [{ pickupTime: '2020-01-01 08:00' }, 'pickupTime'],
])('finds the first error after %o: "%s"', (change, field) => {
  expect(validate({ ...FILLED, ...change }, DEMAND_RULES).field).toBe(field)
})

// At exactly 15:31:00, 15:30 equals the limit of one minute and still counts as valid; one second
// later it has passed. An empty time gives an invalid date, whose comparison is false, so "as soon
// as possible" passes.
it.each([
  ['2026-12-31 15:30', 0, false],
  ['2026-12-31 15:30', 1000, true],
  ['2027-01-01 08:00', 1000, false],
  ['', 1000, false],
])('"%s" has passed %i ms after 15:31: %s', (time, later, over) => {
  expect(isPast(time, new Date(NOW.getTime() + later))).toBe(over)
})

it('sends the destination city of a long haul, and no zone of the market', () => {
  // `destZone` is overwritten because the long-haul fields are spread after the form's own. The
  // empty package count becomes 0, and the empty pickup time becomes `NOW`.
  expect(demandBody({ ...FILLED, destZone: '精品果品交易区' }, NOW)).toMatchObject({
    originCity: '保定',
    destCity: '北京',
    destZone: '北京',
    loadMode: 'FULL',
    weightTon: 0.6,
    packageCount: 0,
    freight: 420,
    pickupTime: '2026-12-31 15:31',
  })
  // This address names no city, so the region of the address book entry decides.
  expect(
    demandBody({ ...FILLED, destDetail: '新发地 3 号库', destBook: { region: '北京市', brought: {} } }, NOW).destCity,
  ).toBe('北京')
})

it('sends no long-haul fields for a transport within the market', () => {
  const form = { ...FILLED, needReceipt: true, destZone: '精品果品交易区' }
  const sent = demandBody({ ...form, ...patchForTransportType(form, 'IN_MARKET') }, NOW)
  expect(sent).toMatchObject({ originCity: '', destCity: '', loadMode: '', needReceipt: false })
  expect(sent).toMatchObject({ destZone: '精品果品交易区', vehicleRequirement: '' }) // the chosen vehicle was for long hauls
})

it('suggests matching goods and the default unit', () => {
  expect(suggestedCargo(' 西 ')).toEqual(['西红柿', '西瓜', '西兰花', '西梅', '西洋芹', '西葫芦'])
  expect(suggestedCargo('')).toHaveLength(8)
  expect(suggestedCargo('没有的')).toEqual([])
  // The order of preference inside `defaultUnitOf` counts, not that of the list: 袋 wins although 筐
  // comes first here.
  expect(defaultUnitOf(['斤', '筐', '袋'])).toBe('袋')
  expect(defaultUnitOf(['斤', '吨'])).toBe('斤')
})
