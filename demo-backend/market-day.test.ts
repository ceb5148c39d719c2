/*
 * Simulates a day of trading against the sample back end and checks that goods and money still add
 * up. For each simulated minute, a random person signs in, a random activity reads what the pages
 * offer, and one of the offered actions that were done least often is carried out. Sign-in has to
 * come first, because the API calls act for the current user. `seed` drives the choices, and
 * `errors` collects contradictions in orders. The goods are compared before and after the day, the
 * settlements a week later.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { submitAfterSale } from '@/api/after-sales'
import { type AuctionBody, createAuction } from '@/api/auction-form'
import * as auctions from '@/api/auctions'
import { listFinanceWarrants } from '@/api/finance'
import { applyPledge, getPledgeOptions } from '@/api/finance-loans'
import { createOrderEvidence, type OrderEvidence } from '@/api/order-evidence'
import * as orders from '@/api/orders'
import { startPayment } from '@/api/payments'
import { fetchMyProducts, fetchProductDetail, fetchProductPage } from '@/api/products'
import {
  confirmSettlementStatement,
  fetchSettlementSummary,
  getSettlementPage,
  listSettlementStatements,
  listStatementConfirmations,
} from '@/api/settlement'
import { listWarehouseStock } from '@/api/stock'
import { confirmStockDoc, createStockDoc, listPendingStockDocs, type NewStockDocItem } from '@/api/stock-docs'
import { fetchPublishTenants } from '@/api/tenants'
import { loadMySitesAndSlots } from '@/api/warehouses'
import * as waybills from '@/api/waybills'
import { groupBy } from '@/core/format/group-by'
import type { Id } from '@/core/format/id'
import { createErrand, type Errand } from '@/core/request/errand'
import { sumMoney } from '@/domain/money'
import { sumQuantities, multiplyRatio } from '@/domain/warehouse'
import { waybillCan } from '@/domain/waybill'
import { connectDemo } from '../tests/demo'
import { timeText } from './dates'

vi.mock('@/platform/messages')

/**
 * The clock starts at 05:00, so 800 minutes end at 18:20 on the same day.
 */
const MINUTES = 800
/** One account each of twelve companies that trade. */
const TRADERS = ['61', '64', '06', '03', '21', '22', '24', '25', '02', '26', '27', '28']
/** The only goods that people search for. With so few, some sell out. */
const FEW_GOODS = ['红富士', '大白菜', '西红柿']
/**
 * Lists are read as one page. Rows beyond the 500th would be missing from the totals.
 */
const ALL = { page: 1, pageSize: 500 }

let seed = 20_261_231

/** Picks one at random. Each run of the test picks the same ones. */
function pick<T>(choices: readonly T[]): T {
  // The product stays below 2^53, so the arithmetic is exact. The first call turns the seed into
  // 924822216. That call picks from the 15 entries of `PEOPLE`, and 924822216 % 15 = 6 selects
  // account 24. An additional call anywhere shifts all later choices.
  seed = (seed * 48_271) % 2_147_483_647
  // An empty list gives undefined in spite of the `!`, because `seed % 0` is NaN.
  return choices[seed % choices.length]!
}

// ---- what people do

/**
 * Something that the current user can do, and whether the page offers it. The functions below return these, for orders,
 * listings and so on.
 */
type Action = readonly [isOffered: unknown, name: string, act: (errand: Errand) => Promise<unknown>]

/** True in one of six cases. If people cancelled more often, most deals would come to nothing. */
const isRare = () => pick([true, false, false, false, false, false])
/**
 * The array takes the current seed before `pick` moves it on, so successive requests get different
 * ids.
 */
const newRequest = () => ({ requestId: `day-${pick([seed])}` })

async function withOrders(): Promise<Action[]> {
  const view = pick(['buy', 'sell'] as const)
  const { rows } = await orders.fetchOrderPage({ ...ALL, view, tab: pick(['ongoing', 'ongoing', 'done']) })
  // The same order can be picked more than once. That only repeats its actions in the list, since
  // one action is carried out per minute.
  const some = rows.length ? [pick(rows), pick(rows), pick(rows), pick(rows)] : []
  return (await Promise.all(some.map(({ id }) => withOrder(id, view)))).flat()
}

async function withOrder(id: Id, view: orders.OrderView): Promise<Action[]> {
  const order = (await orders.fetchOrderDetail(id, view))!
  // Orders are also checked during the day, because a later step could hide a contradiction.
  noteErrors(order)
  // A claim asks for everything that was paid or for a third of it: 90 or 30 if 90 was paid.
  const amount = sumMoney([Number(order.paidAmount) / pick([1, 3])])
  const refund = { orderId: id, type: '1', amount, reason: '底层压坏了' }
  // Both entries named `confirm` share one count, so doing either covers the name. Shipping is
  // held back while the seller can still collect money. Claims need the buyer's view and an amount
  // other than 0.
  return [
    [order.canConfirm, 'confirm', (errand) => orders.confirmOrder(id, undefined, errand)],
    [order.canReject, 'reject', (errand) => orders.rejectOrder(id, '今天的货已订完', errand)],
    [order.canConfirmQuote, 'confirm a quote', (errand) => orders.confirmQuoteOrder(id, errand)],
    [order.canRejectQuote, 'reject a quote', (errand) => orders.rejectQuoteOrder(id, '昨天没买过', errand)],
    [order.canBuyerConfirm, 'confirm', (errand) => orders.confirmPeriodOrder(id, errand)],
    [order.canCancel && isRare(), 'cancel', (errand) => orders.cancelOrder(id, '不要了', errand)],
    [order.canPay, 'pay', async (errand) => fetch((await startPayment(id, 3, errand))!.jumpUrl!, { method: 'POST' })],
    [order.canCollect, 'collect', (errand) => startPayment(id, 1, errand)],
    [order.canDeliver && !order.canCollect, 'ship', (errand) => orders.deliverOrder(id, undefined, errand)],
    [order.canCallTruck, 'call a truck', (errand) => callTruck(id, errand)],
    [order.canReceive, 'receive', (errand) => orders.receiveOrder(id, errand)],
    [
      order.canAfterSale && view === 'buy' && amount,
      'claim',
      (errand) => submitAfterSale({ ...refund, ...newRequest() }, errand),
    ],
  ]
}

function callTruck(id: Id, errand: Errand) {
  const places = { originDetail: 'A16档口', destDetail: 'B06档口' }
  const load = { ...places, transportType: 'IN_MARKET', cargoName: '菜', weightTon: 1, freight: 80 }
  // `sourceId` ties the load to the order. The rest of the load is the same for all orders, apart
  // from the request id.
  const demand = { ...load, sourceType: 1, sourceId: String(id), ...newRequest() }
  return waybills.publishTransportDemand(demand as waybills.TransportDemand, errand)
}

async function withListing(): Promise<Action[]> {
  const buys = (await fetchPublishTenants('purchase')).length
  const { rows } = await fetchProductPage({ ...ALL, keyword: pick(FEW_GOODS) })
  if (!rows.length) return []
  const { id: productId, remainingQuantity } = pick(rows)
  const { unitId } = (await fetchProductDetail(productId)).units![0]!
  // Asks for a half, a fifth or a ninth, rounded up: 10 left gives 5, 2 or 2. With nothing left
  // the quantity is 0, and the order isn't offered.
  const quantity = Math.ceil(Number(remainingQuantity) / pick([2, 5, 9]))
  const terms = { productId, unitId, quantity, payTiming: pick([2, 2, 3]), invoiceIncluded: 0 }
  return [[buys && quantity, 'order', (errand) => orders.placeOrder({ ...terms, ...newRequest() }, errand)]]
}

async function withStall(): Promise<Action[]> {
  const sells = (await fetchPublishTenants('supply')).length
  const cabbage = { productName: '大白菜', categoryId: 10010101, unitId: 1, quantity: 300, unitPrice: 0.55 }
  // The two picks are independent, which gives four kinds of deal: a buyer with a company code or
  // just a name and phone number, each with either way of paying.
  const deal: OrderEvidence = {
    items: [cabbage],
    ...pick([
      { buyerType: 1, buyerTenantCode: '100201' },
      { buyerType: 2, buyerName: '老周', buyerPhone: '13800000099' },
    ]),
    ...pick([
      { payType: 1, payTiming: 1 },
      { payType: 5, payTiming: 3 },
    ]),
    tradeMode: 1,
    deliveryType: 1,
    freightAmount: 0,
    invoiceIncluded: 0,
    ...newRequest(),
  }
  return [[sells, 'sell at the stall', (errand) => createOrderEvidence(deal, errand)]]
}

async function withLoad(): Promise<Action[]> {
  const { rows } = await waybills.fetchWaybillPage({ page: 1, pageSize: 5, role: 'merchant' })
  // `isRare` runs only if the waybill can be cancelled, so the state of the waybills also affects
  // how far the seed moves.
  return rows.flatMap((waybill) => [
    [waybillCan(waybill, 'confirmDeliver'), 'take delivery', (errand) => waybills.confirmWaybill(waybill.id, errand)],
    [
      waybillCan(waybill, 'cancel') && isRare(),
      'call off a load',
      (errand) => waybills.cancelWaybill(waybill.id, '其他原因', errand),
    ],
  ])
}

async function withTruck(): Promise<Action[]> {
  const { rows } = await waybills.fetchWaybillPage({ page: 1, pageSize: 9, role: 'driver' })
  // A driver finishes the current load before looking for another one. Pickup and delivery happen
  // in separate turns.
  const carried = rows.find((waybill) => waybillCan(waybill, 'pickup') || waybillCan(waybill, 'deliver'))
  if (!carried) {
    const offers = (await waybills.fetchFreightHallPage(ALL)).rows
    // All offers have the same name and therefore the same count, so the final pick chooses freely
    // among them.
    return offers.map(({ id }) => [true, 'take a load', () => waybills.acceptWaybill(id)])
  }
  const { id } = carried
  const pickup = { id, paymentMethod: 'OFFLINE', actualAmount: 80, pickupPhotos: [] }
  return [
    [waybillCan(carried, 'pickup'), 'pick up', (errand) => waybills.pickUpWaybill(pickup, errand)],
    [waybillCan(carried, 'deliver'), 'deliver', (errand) => waybills.deliverWaybill(id, [], errand)],
  ]
}

async function withAuction(): Promise<Action[]> {
  const own = (await auctions.listMyStartedAuctions({ ...ALL, tab: 'ongoing', mode: 'auction' })).rows
  const [next] = (await auctions.fetchAuctionPage({ ...ALL, status: 'running', bidMode: 'auction' })).rows
  const auction = next && (await auctions.getAuctionDetail(next.id))
  // NaN without an auction or a quick price. The price is used only when a bid is carried out.
  const price = Number(auction?.quickPrices?.[0]?.price)
  return [
    [auction?.depositPayable, 'pay a deposit', (errand) => auctions.payAuctionDeposit(auction!.id, '', errand)],
    [auction?.biddable, 'bid', (errand) => auctions.offerAuctionBid(auction!.id, price, '', errand)],
    ...own.flatMap(({ id, statusKey }): Action[] => [
      [statusKey === 'confirm', 'choose a bid', (errand) => chooseBid(id, errand)],
      [statusKey === 'confirm', 'give a lot up', (errand) => auctions.giveUpAuction(id, errand)],
    ]),
  ]
}

async function chooseBid(bidId: Id, errand: Errand) {
  // Takes the last record of the list. Without records, `best.id` throws, which ends up among the
  // refusals and fails the test.
  const best = (await auctions.listAuctionRecords(bidId)).at(-1)!
  return auctions.selectAuctionRecord({ bidId, recordId: best.id, depositAction: pick([1, 2]) }, errand)
}

async function withGoods(): Promise<Action[]> {
  // The lot below has a fixed unit and a ratio of 0.5, so only goods sold by 斤 fit: 300 of them
  // count as 150 kilograms.
  const own = (await fetchMyProducts(ALL)).rows.filter(({ unit }) => unit === '斤')
  if (!own.length) return []
  const { id: productId, categoryId, variety: productName, remainingQuantity } = pick(own)
  const quantity = Math.ceil(Number(remainingQuantity) / pick([1, 2, 3]))
  const minutesFromNow = (minutes: number) => timeText(new Date(Date.now() + minutes * 60_000))
  const lot = { productId, productName, categoryId: categoryId!, quantity, unitId: 1, unitRatio: 0.5 }
  const terms = { startPrice: 1, stepPrice: 0.1, depositRequired: 1, depositAmount: 100, extendRule: 0 }
  // The times follow the simulated clock: an auction created at 05:00 ends at 06:30, which leaves
  // time to choose a bid on the same day.
  const times = { startTime: minutesFromNow(0), endTime: minutesFromNow(90) }
  const body = { ...lot, ...terms, ...times, bidMode: 1, forbidLeaderRebid: 0 }
  return [[quantity, 'auction goods off', (errand) => createAuction(body as AuctionBody, errand)]]
}

async function withPapers(): Promise<Action[]> {
  const [statement] = await listSettlementStatements()
  const { warrants, products } = await getPledgeOptions()
  const warrantNo = warrants[0]?.warrantNo
  // Needs at least one product, even if there is no warrant. A missing `warrantNo` does no harm,
  // because the pledge isn't offered then.
  const pledge = { warrantNo: warrantNo!, productId: products[0]!.productId, amount: '10000' }
  return [
    [statement, 'confirm a statement', (errand) => confirmSettlementStatement(statement!.settleNo, '', errand)],
    [warrantNo, 'pledge', (errand) => applyPledge(pledge, errand)],
  ]
}

/** The warehouse keeper moves goods within the market's own warehouse. */
async function withStore(): Promise<Action[]> {
  const { stockId, whId, locationId, availQuantity } = pick(await listWarehouseStock())
  const { locationId: toLocationId } = pick((await loadMySitesAndSlots()).flatMap(({ slots }) => slots))
  const moved = { stockId, toLocationId, moveQuantity: Number(availQuantity), lossQuantity: 0 }
  // Moves the whole available quantity without loss. An empty stock or a move to the same slot
  // isn't offered.
  return [[moved.moveQuantity && toLocationId !== locationId, 'move', (errand) => move(whId!, moved, errand)]]
}

async function move(whId: Id, goods: NewStockDocItem<'move'>, errand: Errand) {
  // Two writes take place here. The draft gets an errand of its own, and the one passed in belongs
  // to the confirmation.
  await createStockDoc('move', { whId, remark: '' }, [goods], createErrand())
  // Relies on the new document being the first one in the pending list.
  const [made] = await listPendingStockDocs()
  return confirmStockDoc('move', made!.id, errand)
}

const TRADING = [
  withOrders,
  withOrders,
  withOrders,
  withOrders,
  withListing,
  withListing,
  withStall,
  withLoad,
  withGoods,
  withAuction,
  withAuction,
  withPapers,
]
/**
 * Traders fill 12 of the 15 entries, so they get about 640 of the 800 minutes. In `TRADING`,
 * repeated functions work as weights in the same way: orders come up in 4 of 12 turns.
 */
const PEOPLE = [
  ...TRADERS.map((account) => ({ account, activities: TRADING })),
  ...['05', '30'].map((account) => ({ account, activities: [withTruck] })),
  { account: '07', activities: [withStore] },
]

// ---- what has to add up

const isDeal = ({ status }: orders.Order) => [2, 3, 4].includes(status!)

async function ownOrders(view: orders.OrderView): Promise<orders.Order[]> {
  const { rows } = await orders.fetchOrderPage({ ...ALL, view })
  return Promise.all(rows.map(async ({ id }) => (await orders.fetchOrderDetail(id, view))!))
}

/**
 * Two totals that must not change during the day, whatever is traded. The first is a company's goods in kilograms: on
 * sale, in open auctions and sold. The second is the goods of its warrants in 斤, as long as they are in the warehouse.
 */
async function sumGoods() {
  // Listings without a limited quantity have no stock that could be conserved.
  const shelf = (await fetchMyProducts(ALL)).rows.filter(({ quantityMode }) => quantityMode === 'limited')
  const started = (await auctions.listMyStartedAuctions({ ...ALL, tab: 'ongoing', mode: 'auction' })).rows
  const lots = await Promise.all(started.map(async ({ id }) => (await auctions.getStartedAuctionDetail(id))!))
  // Counts goods as sold only while the order is a deal. When a deal is cancelled, they have to
  // reappear on the shelf, or the total drops.
  const sold = (await ownOrders('sell'))
    .filter((order) => isDeal(order) && order.sourceType! < 4)
    .flatMap(({ items }) => items!)
    .filter(({ productId }) => shelf.some(({ id }) => id === productId))
  // Ratios convert everything to kilograms. Selling 100 of 300 斤 turns 150 on the shelf into 100
  // there and 50 sold, still 150.
  const traded = [
    ...shelf.map(({ remainingQuantity, baseUnitRatio }) => multiplyRatio(remainingQuantity, baseUnitRatio)),
    ...[...lots, ...sold].map(({ quantity, unitRatio }) => multiplyRatio(quantity, unitRatio)),
  ]
  const { rows } = await listFinanceWarrants({ status: 'all' })
  const stored = rows.filter(({ bizStatus }) => Number(bizStatus) < 70)
  return [sumQuantities(traded), sumQuantities(stored.map(({ baseQuantity }) => baseQuantity))]
}

/**
 * A set, because the same order may be checked many times.
 */
const errors = new Set<string>()

/**
 * 100 paid and 30 refunded gives 70. A refund of null counts as 0.
 */
const netPaid = ({ paidAmount, refundAmount }: orders.Order) => sumMoney([paidAmount, -Number(refundAmount)])

/**
 * Adds contradictions in an order to `errors`, such as unpaid goods that were sent although the buyer has to pay first.
 */
function noteErrors(order: orders.Order): void {
  const { bizNo, status, payTiming, isCredit, unpaidAmount, refundAmount } = order
  const isToPayFirst = payTiming === 2 && !isCredit
  // An order that isn't a deal must net to 0: 100 paid and 100 refunded passes, 100 paid and 40
  // refunded is reported.
  if (!isDeal(order) && netPaid(order)) errors.add(`${bizNo} is paid, but not agreed`)
  if (isDeal(order) && status! > 2 && isToPayFirst && unpaidAmount) errors.add(`${bizNo} was sent unpaid`)
  // A partial refund may leave an order at status 2. Only a refund of everything is reported.
  if (status === 2 && refundAmount && !netPaid(order)) errors.add(`${bizNo} is refunded, but not cancelled`)
}

/** Adds orders of the current user's company to `errors` if the sum of their settlements differs from what was paid. */
async function checkSettlements(): Promise<void> {
  const settled = new Map(groupBy(await getSettlementPage(), ({ bizNo }) => bizNo))
  for (const order of [...(await ownOrders('buy')), ...(await ownOrders('sell'))]) {
    noteErrors(order)
    const amounts = (settled.get(order.bizNo) ?? []).map(({ amount }) => amount)
    // Refunds must show up as negative settlements: 100 and -30 match a net payment of 70. An
    // order without settlements must have a net payment of 0.
    if (sumMoney(amounts) !== netPaid(order)) errors.add(`${order.bizNo} has other settlements`)
  }
}

/** The part of a company's settlements that no statement contains. It must be 0 once the week is over. */
async function amountWithoutStatement() {
  const { totalAmount } = await fetchSettlementSummary()
  const open = (await listSettlementStatements()).map(({ totalAmount }) => totalAmount)
  // Compares text: "2026-12-31 09:00" is greater than "2026-12-31", so confirmations from the
  // simulated day count and those from earlier days don't.
  const confirmed = (await listStatementConfirmations()).filter(({ createTime }) => createTime! > '2026-12-31')
  // With a total of 500, open statements of 300 and confirmed ones of 200 leave 0.
  return sumMoney([totalAmount, ...[...open, ...confirmed.map(({ amount }) => amount)].map((sum) => -Number(sum))])
}

it('keeps goods, money and warrants consistent while many people trade for a day', { timeout: 60_000 }, async () => {
  // Only `Date` is faked, so real timers still run and asynchronous calls can finish. Month 11 is
  // December.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 5) })
  onTestFinished(() => void vi.useRealTimers())
  const { signIn } = connectDemo()
  async function forEachTrader<T>(read: () => Promise<T>): Promise<Record<string, T>> {
    const results: Record<string, T> = {}
    // One trader at a time: signing in replaces the current user, so parallel reads would mix up
    // companies.
    for (const trader of TRADERS) {
      signIn(trader)
      results[trader] = await read()
    }
    return results
  }
  const before = await forEachTrader(sumGoods)

  const [done, refusals] = [new Map<string, number>(), new Set<string>()]
  // The clock moves in the loop header, so a minute also passes when `continue` skips a turn.
  for (let minute = 0; minute < MINUTES; minute++, vi.setSystemTime(Date.now() + 60_000)) {
    const { account, activities } = pick(PEOPLE)
    signIn(account)
    const actions = await pick(activities)()
    // Names are registered even if the action isn't offered. That way, the check after the loop
    // also finds actions that never became possible.
    for (const [, name] of actions) done.set(name, done.get(name) ?? 0)
    const offered = actions.filter(([isOffered]) => isOffered)
    if (!offered.length) continue
    // Picks an action that was done least often, so that all of them get their turn.
    const least = Math.min(...offered.map(([, name]) => done.get(name)!))
    const [, name, act] = pick(offered.filter(([, name]) => done.get(name) === least))
    // Only a success raises the count. A refused action stays among the least done and soon gets
    // another try.
    await act(createErrand()).then(
      () => done.set(name, least + 1),
      ({ msg }) => refusals.add(`${name}: ${msg}`),
    )
  }
  expect([...done].filter(([, times]) => !times)).toEqual([])
  // Two refusals are expected, since people order at random: too little stock, and goods of their
  // own company.
  expect([...refusals].filter((refusal) => !/库存不足|不能采购自家的商品/.test(refusal))).toEqual([])

  expect(await forEachTrader(sumGoods)).toEqual(before)
  vi.setSystemTime(Date.now() + 7 * 86_400_000)
  // Must run before `errors` is examined, because it adds to that set.
  await forEachTrader(checkSettlements)
  expect([...errors]).toEqual([])
  // `filter(Boolean)` drops the zeros, so a failure shows just the amounts that no statement
  // covers.
  expect(Object.values(await forEachTrader(amountWithoutStatement)).filter(Boolean)).toEqual([])
})
