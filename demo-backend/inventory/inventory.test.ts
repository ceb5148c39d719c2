/*
 * Runs the app's own API functions against the demo back end and compares the stock figures with
 * amounts worked out by hand. Each test connects first, then creates products and sends documents
 * through the helpers, which date them today. `stock` reads back quantity, average cost and worth,
 * so a test can follow them after each step. The last test checks the seeded books instead of
 * making its own.
 */
import { expect, it, vi } from 'vitest'
import {
  createInventoryProduct,
  fetchLedgerSummary,
  fetchStockSummary,
  type InventoryProduct,
  listInventoryLedger,
  listInventoryProducts,
  listInventoryStock,
  submitStockAdjustment,
  updateInventoryProduct,
} from '@/api/inventory'
import {
  createInventoryCheck,
  createInventoryPurchase,
  createInventorySale,
  fetchInventoryPurchase,
  fetchInventorySale,
  listInventoryChecks,
  listInventoryPurchases,
  listInventorySales,
  voidInventoryPurchase,
  voidInventorySale,
} from '@/api/inventory-documents'
import { dayText } from '@/core/format/days'
import { createErrand } from '@/core/request/errand'
import { sumQuantities } from '@/domain/warehouse'
import { connectDemo } from '../../tests/demo'

// Vitest moves this call above the imports, so the API modules already load with the mocked
// messages.
vi.mock('@/platform/messages')

const FIRST = { page: 1, pageSize: 20 }
const LATEST = { ...FIRST, sort: 'default' }
/**
 * A full set of fields, because an update replaces all of them and not just those that changed.
 */
const FIELDS = { spec: '', defaultOrigin: '', categoryId: null, grade: '', status: '0' }

async function create(productName: string, unit = '斤'): Promise<InventoryProduct> {
  await createInventoryProduct({ ...FIELDS, productName, unit, productCode: '' }, createErrand())
  // Finds the new product by its name, so names must differ within a test. The list holds only
  // products in use, which new ones are.
  return (await listInventoryProducts()).find((product) => product.productName === productName)!
}

function buy({ id, unit }: InventoryProduct, qty: number, unitPrice: number) {
  const items = [{ productId: id, qty, unitPrice, unit: unit!, origin: '河北省保定市' }]
  return createInventoryPurchase(
    { inDate: dayText(), supplierName: '葛长顺', supplierPhone: '', remark: '', items },
    createErrand(),
  )
}

function sell({ id, unit }: InventoryProduct, qty: number, unitPrice: number) {
  const items = [{ productId: id, qty, unitPrice, unit: unit! }]
  return createInventorySale(
    { saleDate: dayText(), customerType: '10', salePlace: '河北省保定市', remark: '', items },
    createErrand(),
  )
}

/**
 * Takes the quantity and cost of the first row only, but the worth of the merchant's whole stock.
 * The two match if no other product has stock.
 */
async function stock() {
  const [row] = (await listInventoryStock(FIRST)).rows
  return [row!.currentQty, row!.avgCost, (await fetchStockSummary())!.stockAmount]
}

it('calculates the stock after purchases, sales, a stocktake, a void and an adjustment', async () => {
  const { market, signIn } = connectDemo()
  // `seedBooks` fills only merchants 100101 and 100103, so this one starts with empty books.
  market.people.find(({ userId }) => userId === 101)!.tenants = ['100102']
  signIn('01')
  expect(await fetchStockSummary()).toMatchObject({ stockAmount: 0, productCount: 0 })

  const tomatoes = await create('西红柿')
  await buy(tomatoes, 5000, 1.8)
  await buy(tomatoes, 3000, 2.2)
  // (5000 × 1.8 + 3000 × 2.2) / 8000 = 15,600 / 8000 = 1.95.
  expect(await stock()).toEqual([8000, 1.95, 15_600])

  await sell(tomatoes, 4000, 2.8)
  await sell(tomatoes, 100, 1.5)
  // Sales take goods out at average cost, whatever their price, so the average stays: 3900 × 1.95
  // = 7605.
  expect(await stock()).toEqual([3900, 1.95, 7605])
  // Both sales have today's date, so sorting by date leaves them in the order they were found, the
  // latest first. That is the cheap one.
  const [soft] = (await listInventorySales(LATEST)).rows
  const { items } = (await fetchInventorySale(soft!.id))!
  // Sold for 100 × 1.5 = 150 but cost 100 × 1.95 = 195, hence `belowCost`.
  expect(items).toMatchObject([{ amount: 150, costPrice: 1.95, costAmount: 195, belowCost: true }])

  const counted = { productId: tomatoes.id, bookQty: 3900, actualQty: 3880, diffReason: '10' }
  await createInventoryCheck({ checkDate: dayText(), checkBy: '', checkScope: '', items: [counted] }, createErrand())
  expect((await listInventoryChecks(FIRST)).rows).toMatchObject([{ profitQty: 0, lossQty: 20, status: '20' }])
  await voidInventorySale(soft!.id, createErrand())
  // A second void must fail, or the 100 would return to stock twice. After one void it is 3880 +
  // 100 = 3980.
  await expect(voidInventorySale(soft!.id, createErrand())).rejects.toMatchObject({ msg: '单据已作废' })
  expect(await stock()).toEqual([3980, 1.95, 7761])

  const first = (await listInventoryPurchases({ ...FIRST, sort: 'amountDesc' })).rows[0]!
  expect(first).toMatchObject({ totalAmount: 9000, productSummary: '西红柿', totalQty: 5000, qtyUnit: '斤' })
  // Voiding would take 5000 out of the 3980 that are left. The refusal must also leave the
  // purchase confirmed, which the next check reads back.
  await expect(voidInventoryPurchase(first.id, createErrand())).rejects.toMatchObject({
    msg: '「西红柿」库存只剩 3980 斤，已经卖出去了，不能作废',
  })
  expect(await fetchInventoryPurchase(first.id)).toMatchObject({ status: '20' })

  // `currentQty` is the new level, not the difference, so this adds 20.
  const found = { productId: tomatoes.id, currentQty: 4000, costPrice: 1.95, reason: '其他' }
  await submitStockAdjustment({ adjustDate: dayText(), adjustBy: '', remark: '', items: [found] }, createErrand())
  expect(await stock()).toEqual([4000, 1.95, 7800])

  // The voided sale is left out: 4000 × 2.8 = 11,200.
  expect(await fetchStockSummary()).toMatchObject({ todayInAmount: 15_600, todayOutAmount: 11_200, productCount: 1 })
  const { rows, total } = await listInventoryLedger(FIRST)
  expect(total).toBe(7)
  // Newest first: adjustment, void, stocktake loss, two sales, two purchases. The void is a
  // movement of its own, and the voided sale keeps its entry.
  expect(rows.map(({ bizType }) => bizType).join()).toBe('40,91,31,20,20,10,10')
  expect(rows.map(({ balanceQty }) => balanceQty)).toEqual([4000, 3980, 3880, 3900, 4000, 8000, 5000])
  // In: 5000 + 3000 + 100 + 20 = 8120. Out: 4000 + 100 + 20 = 4120. The amounts are at cost, so
  // their difference, 15,834 − 8034 = 7800, equals the worth of the stock.
  expect(await fetchLedgerSummary({})).toEqual({
    recordCount: 7,
    inQty: 8120,
    outQty: 4120,
    inAmount: 15_834,
    outAmount: 8034,
  })
})

it('updates the average cost after purchases, voids and adjustments', async () => {
  connectDemo('03')
  const boxes = await create('草莓', '箱')
  await buy(boxes, 3, 10)
  await buy(boxes, 3, 11.01)
  await buy(boxes, 4, 0)
  // 30 + 33.03 + 0 = 63.03 for ten boxes, an average of 6.303. A worth of 63.03 shows that the
  // average is kept unrounded.
  expect(await stock()).toEqual([10, 6.3, 63.03])
  const { rows } = await listInventoryPurchases({ ...FIRST, sort: 'dateAsc' })
  await voidInventoryPurchase(rows.find(({ totalAmount }) => totalAmount === 0)!.id, createErrand())
  // Taking back the four free boxes removes no value: 63.03 / 6 = 10.505, shown as 10.51.
  expect(await stock()).toEqual([6, 10.51, 63.03])

  const adjust = (costPrice?: number) => {
    const items = [{ productId: boxes.id, currentQty: 10, costPrice, reason: '其他' }]
    return submitStockAdjustment({ adjustDate: dayText(), adjustBy: '', remark: '', items }, createErrand())
  }
  // Without a cost price the average stays at 10.505, so ten boxes are worth 105.05.
  await adjust()
  expect(await stock()).toEqual([10, 10.51, 105.05])
  // The quantity is the same as before, so only the cost changes.
  await adjust(9.5)
  expect(await stock()).toEqual([10, 9.5, 95])
})

it('refuses a whole document if one of its lines exceeds the stock', async () => {
  connectDemo('03')
  const [cabbage, leek] = [await create('圆白菜'), await create('韭菜')]
  await buy(cabbage, 100, 1)
  // The cabbage line alone would pass, with 50 of 100 in stock. The leek line has nothing to take
  // from.
  const items = [cabbage, leek].map(({ id }) => ({ productId: id, qty: 50, unitPrice: 2, unit: '斤' }))
  const sale = { saleDate: dayText(), customerType: '10', salePlace: '河北省保定市', remark: '', items }
  await expect(createInventorySale(sale, createErrand())).rejects.toMatchObject({
    msg: '「韭菜」库存只剩 0 斤，不够这次出库',
  })
  // Still 100 cabbages: no line may be booked before all of them have been checked.
  expect(await stock()).toEqual([100, 1, 100])
  expect((await listInventorySales(LATEST)).total).toBe(0)
})

it('adds up unrounded amounts, and rounds only the total', async () => {
  connectDemo('03')
  const goods = [await create('香菜'), await create('薄荷')]
  const items = goods.map(({ id }) => ({ productId: id, qty: 0.125, unitPrice: 1, unit: '斤', origin: '河北省保定市' }))
  await createInventoryPurchase(
    { inDate: dayText(), supplierName: '', supplierPhone: '', remark: '', items },
    createErrand(),
  )
  const [row] = (await listInventoryPurchases(LATEST)).rows
  const { totalAmount, items: lines } = (await fetchInventoryPurchase(row!.id))!
  // Each line is 0.125, shown as 0.13. Adding the rounded lines would give 0.26 and not 0.25.
  expect([totalAmount, ...lines!.map(({ amount }) => amount)]).toEqual([0.25, 0.13, 0.13])
})

it('replaces all fields of a product, and no longer lists it once it is switched off', async () => {
  connectDemo('03')
  await createInventoryProduct(
    { ...FIELDS, productName: '草莓', unit: '箱', spec: '5kg/箱', productCode: 'CM1' },
    createErrand(),
  )
  const [made] = await listInventoryProducts()
  // Sends no code and an empty spec. The code survives, while the old "5kg/箱" must be gone.
  await updateInventoryProduct(
    made!.id,
    { ...FIELDS, productName: '红颜草莓', unit: '箱', status: '1' },
    createErrand(),
  )
  expect(await listInventoryProducts()).toEqual([])
  expect(await listInventoryProducts({ keyword: '草莓', onlyEnabled: false })).toMatchObject([
    { productCode: 'CM1', productName: '红颜草莓', spec: null, status: '1' },
  ])
})

it('starts with a month of records for the vegetable merchant, which add up to the stock', async () => {
  const { signIn } = connectDemo('01')
  // The page is large enough to hold all rows, as the loop below has to check each product.
  const { rows, total } = await listInventoryStock({ page: 1, pageSize: 100 })
  expect(total).toBeGreaterThan(20)
  expect(rows.filter(({ stockStatus }) => stockStatus === '30')).toMatchObject([{ productName: '胡萝卜' }])
  for (const list of [listInventoryPurchases, listInventorySales, listInventoryChecks]) {
    expect((await list(LATEST)).total).toBeGreaterThan(10)
    expect((await list({ ...LATEST, status: '90' })).total).toBeGreaterThan(0)
  }
  const off = (await listInventoryProducts({ onlyEnabled: false })).filter(({ status }) => status === '1')
  // The product that is switched off still has stock, which keeps it in the stock list.
  expect(off.map(({ currentQty }) => Number(currentQty) > 0)).toEqual([true])

  for (const { productId, currentQty } of rows) {
    const { inQty, outQty } = (await fetchLedgerSummary({ productId }))!
    // For each product, everything that came in minus everything that went out must leave exactly
    // the current stock.
    expect(sumQuantities([inQty, -Number(outQty)])).toBe(currentQty)
  }

  signIn('12')
  await expect(fetchStockSummary()).rejects.toMatchObject({ msg: '进销存仅对入驻商户开放' })
})
