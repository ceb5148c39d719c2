/*
 * Lists the driver pages to visit and the scenarios to play on them; it has no routes. Each
 * scenario names a page, a user and the steps to take, and `look` then reads from the market the
 * value that must equal `result`. The vehicle scenarios compare short texts built by
 * `vehicleTexts`, which cover model, plate and switch at once.
 */
import type { Tour, Write } from '../app'
import { isSameId, type Market } from '../market'
import { modelOf } from './vehicles'
import { findWaybill } from './waybills'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/driver/hall/index', as: '30' },
  { url: '/pages-logistics/driver/hall/index', as: '29', note: '场内' },
  { url: '/pages-logistics/driver/hall/index', as: '12', note: '没有车辆' },
  { url: '/pages-logistics/driver/hall/index', note: '未登录' },
  { url: '/pages-logistics/driver/vehicle/index', as: '29' },
  { url: '/pages-logistics/driver/vehicle/index', as: '05', note: '有公司车' },
  { url: '/pages-logistics/driver/vehicle/index', as: '12', note: '没有车辆' },
  { url: '/pages-logistics/driver/receipt/index?id=5005', as: '05' },
  { url: '/pages-logistics/driver/receipt/index', as: '30', note: '已签收' },
  { url: '/pages-logistics/driver/receipt/index', as: '29', note: '场内' },
  { url: '/pages-logistics/driver/mine/index', as: '30' },
  { url: '/pages-logistics/driver/mine/index', as: '29', note: '场内' },
  { url: '/pages-logistics/driver/mine/index', as: '12', note: '没有车辆' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-logistics/driver/hall/index',
    as: '30',
    tap: ['立刻抢单', '确认抢单'],
    // Reads all waybills of the driver, including those they had before. The result would also
    // reveal one that was lost or taken by mistake.
    look: (market) => market.waybills.filter(({ driverUserId }) => driverUserId === 130).map(({ id }) => id),
    result: [5004, 5006, 5009],
  },
  {
    url: '/pages-logistics/driver/vehicle/index',
    as: '30',
    open: '+ 添加车辆',
    fill: { 车辆类型: ['农用三轮平板'] },
    tap: ['保存'],
    // The new vehicle comes second and has no plate, so its text consists of the model and the
    // switch.
    look: (market) => vehicleTexts(market, 130),
    result: ['9.6米冷藏车 冀F5D603 开', '农用三轮平板 开'],
  },
  {
    url: '/pages-logistics/driver/vehicle/index',
    as: '30',
    open: '修改 冀F 5D603',
    fill: { 车辆类型: ['4.2米冷藏车'] },
    tap: ['保存'],
    // A single text is expected: the change must replace the model of the existing vehicle and
    // keep its plate, not add a second vehicle.
    look: (market) => vehicleTexts(market, 130),
    result: ['4.2米冷藏车 冀F5D603 开'],
  },
  {
    url: '/pages-logistics/driver/vehicle/index',
    as: '30',
    tap: ['开启车辆'],
    // Switching off removes just the last word. The vehicle itself stays in the list.
    look: (market) => vehicleTexts(market, 130),
    result: ['9.6米冷藏车 冀F5D603'],
  },
  {
    url: '/pages-logistics/driver/vehicle/index',
    as: '30',
    tap: ['删除', '删除'],
    look: (market) => vehicleTexts(market, 130),
    result: [],
  },
  {
    url: '/pages-logistics/driver/receipt/index',
    as: '05',
    open: '登记回单',
    fill: { '备注（如快递单号 / 寄回时间）': '顺丰 SF1387，今天寄出' },
    tap: ['确认登记'],
    look: (market) => findWaybill(market, 5005).receiptRemark,
    result: '顺丰 SF1387，今天寄出',
  },
]

/**
 * `filter(Boolean)` drops whatever is missing, so no stray spaces appear. An enabled vehicle
 * without a plate gives '农用三轮平板 开', a disabled one with a plate '9.6米冷藏车 冀F5D603'.
 */
function vehicleTexts(market: Market, userId: number): string[] {
  return market.vehicles
    .filter(({ driverUserId }) => isSameId(driverUserId, userId))
    .map(({ modelId, plateNo, enabled }) =>
      [modelOf(market, modelId)?.modelName, plateNo, enabled && '开'].filter(Boolean).join(' '),
    )
}
