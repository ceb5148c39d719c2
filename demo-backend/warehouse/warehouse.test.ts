/*
 * Runs the app's own API functions against the demo backend and checks the rules that span several
 * of its parts: stock, documents, warrants, appointments and leases. `connectDemo` signs in a
 * first account, and `signIn` switches to another while the data stays, so each test reads as a
 * story whose steps depend on the ones before. The helpers at the top act for whoever is signed in
 * at that moment. Creating a document and confirming it are separate calls, and several tests rely
 * on the gap between them.
 */
import { expect, it, vi } from 'vitest'
import { listWarrantFlows } from '@/api/finance'
import { getPledgeOptions } from '@/api/finance-loans'
import { fetchSignatureList } from '@/api/signing'
import { listMyStock, fetchStockLog, listWarehouseStock, type StockBatch } from '@/api/stock'
import { confirmStockDoc, createStockDoc, listPendingStockDocs, listStockDocs, voidStockDoc } from '@/api/stock-docs'
import {
  acceptAppointment,
  addWarehouseAppointment,
  listAppointments,
  writeOffAppointment,
} from '@/api/warehouse-appointments'
import {
  acceptLeaseDemand,
  addLeaseDemand,
  fetchLeaseContract,
  listLeaseHallDemands,
  listLessorLocations,
  listMyLeasedSites,
  listMyLeaseDemands,
  saveLeaseFee,
  signLease,
} from '@/api/warehouse-leases'
import { fetchStockFigures, fetchStockReport } from '@/api/warehouse-reports'
import { listCountedBatches, listMyWarrants, listPickableWarrants } from '@/api/warehouse-warrants'
import { fetchScanStats, resolveScanCode } from '@/api/warehouse-work'
import { loadMySitesAndSlots, makeSlots } from '@/api/warehouses'
import { dayAfter } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { createErrand } from '@/core/request/errand'
import { sumQuantities } from '@/domain/warehouse'
import type { OwnStockDocType } from '@/domain/warehouse-const'
import { connectDemo } from '../../tests/demo'

// Vitest moves this above the imports, so the API modules already get the mock when they load.
vi.mock('@/platform/messages')

/**
 * Lists are read only up to this first page, so what a test looks for has to be among the first 20
 * rows.
 */
const PAGE = { page: 1, pageSize: 20 }

/**
 * Returns the first batch at the location. The `!` checks nothing: if the place is empty, the
 * result is undefined and the test fails at its next use.
 */
async function stockAt(locationNo: string): Promise<StockBatch> {
  return (await listMyStock()).find((batch) => batch.locationNo === locationNo)!
}

/**
 * Covers only the rooms that the signed-in account can use, so the same stock can give another
 * total after `signIn`.
 */
async function total(): Promise<number> {
  return sumQuantities((await listMyStock()).map(({ quantity }) => quantity))
}

/**
 * Takes the first row as the newest document. Call it right after creating one of the same type,
 * and with the same account signed in.
 */
async function confirmLatest(type: OwnStockDocType): Promise<Id> {
  const [latest] = (await listStockDocs({ ...PAGE, type })).rows
  await confirmStockDoc(type, latest!.id, createErrand())
  return latest!.id
}

/**
 * Only creates the stocktake. The book quantity comes from the batch that is passed in, so a batch
 * read earlier gives a count against that earlier quantity.
 */
function count({ whId, quantity, ...batch }: StockBatch, actualQuantity: number) {
  const { stockId, locationId, locationNo, cargoName, batchNo, unitName } = batch
  const counted = {
    stockId,
    locationId: locationId!,
    locationNo: locationNo!,
    cargoName: cargoName!,
    batchNo: batchNo!,
    unitName: unitName!,
    bookQuantity: Number(quantity),
    actualQuantity,
    handleType: 1,
    diffReasonCode: 1,
  } as const
  return createStockDoc('stocktake', { whId: whId!, stType: 1, countMode: 1, remark: '' }, [counted], createErrand())
}

it('changes the stock when a document is confirmed, and logs each change', async () => {
  connectDemo('06')
  expect(await total()).toBe(83_000)
  // Skips rooms that aren't divided, because the test needs the slot A01-4 as a destination.
  const [room] = (await loadMySitesAndSlots()).filter(({ slots }) => slots.length)
  const { whId, slots } = room!
  const slot = slots.find(({ locationNo }) => locationNo === 'A01-4')!.locationId

  const apples = { cargoName: '红富士苹果', cargoCategory: null, specText: null, originName: null, batchNo: null }
  const boxes = { quantity: 100, unitName: '箱', ratio: 20, baseQuantity: 2000, locationId: slot }
  await createStockDoc('inbound', { whId: whId!, planTime: '', remark: '' }, [{ ...apples, ...boxes }], createErrand())
  // An arrival that is only planned doesn't count. The 100 boxes of 20 斤 are added when the
  // document is confirmed, which gives 85,000.
  expect(await total()).toBe(83_000)
  const inbound = await confirmLatest('inbound')
  expect(await total()).toBe(85_000)
  await expect(confirmStockDoc('inbound', inbound, createErrand())).rejects.toMatchObject({
    msg: '单据已处理过了',
  })
  await expect(voidStockDoc('inbound', inbound, '', createErrand())).rejects.toBeDefined()

  const { stockId } = await stockAt('A01-1')
  const moved = { stockId, toLocationId: slot, moveQuantity: 500, lossQuantity: 10 }
  await createStockDoc('move', { whId: whId!, remark: '' }, [moved], createErrand())
  await confirmLatest('move')
  // Moving goods within the warehouse leaves the total as it is, except for the 10 斤 lost on the
  // way.
  expect(await total()).toBe(84_990)

  await count(await stockAt('A01-2'), 16_980)
  await confirmLatest('stocktake')

  // Creates and confirms in one go, so a refusal in either step makes the promise reject.
  const send = async (quantity: number) => {
    const goods = { stockId, cargoName: '洛川红富士', specText: null, batchNo: null, unitName: '斤', locationId: slot }
    const header = { whId: whId!, planTime: '', receiveAddr: '北京市', remark: '' }
    await createStockDoc('outbound', header, [{ ...goods, quantity, ratio: 1, baseQuantity: quantity }], createErrand())
    return confirmLatest('outbound')
  }
  await send(3000)
  // 84,990 less the 3000 sent out and the 20 that the stocktake at A01-2 found missing.
  expect(await total()).toBe(81_970)
  await expect(send(21_501)).rejects.toMatchObject({ msg: '「洛川红富士」库存不足，只剩 18500 斤可用' })

  for (const batch of await listWarehouseStock()) {
    const log = await fetchStockLog(batch.stockId)
    // Two ways to the same number: all changes added up, and the quantity after the newest entry,
    // must both give what the batch has now. This also holds the sample history to account, since
    // it was calculated backwards from the stock.
    expect([sumQuantities(log.map(({ changeQuantity }) => changeQuantity)), log[0]!.afterQuantity]).toEqual([
      batch.quantity,
      batch.quantity,
    ])
  }
  const lost = await fetchStockReport('loss')
  // Newest first: 20 from the stocktake, then 10 from the move.
  expect(lost.slice(0, 2).map(({ lossQuantity }) => lossQuantity)).toEqual([20, 10])
  expect(await fetchStockFigures()).toMatchObject({ baseTotal: 81_970 + 70_000 })
})

/**
 * Prepares an appointment to pick up pears but doesn't send it, so that a test can send it twice
 * or change it first. The warrant's own fields are returned alongside.
 */
async function pearsToFetch(expectQuantity: number) {
  const pears = (await listPickableWarrants()).find(({ cargoName }) => cargoName === '皇冠梨')!
  const { stockId, whId } = pears
  const pickUp = {
    appointmentType: 2,
    sourceModule: 'third',
    whId: whId!,
    whName: null,
    receiveAddr: '市场自提',
    expectArriveTime: `${dayAfter(1)} 00:00:00`,
    remark: null,
    items: [{ stockId, expectQuantity, sort: 1, remark: null }],
  } as const
  return { ...pears, pickUp }
}

it('reduces the stock and the warrant when goods are picked up', async () => {
  const { signIn } = connectDemo('06')
  const { warrantNo, pickUp } = await pearsToFetch(2000)
  const errand = createErrand()
  await addWarehouseAppointment(pickUp, errand)
  await addWarehouseAppointment(pickUp, { ...errand, writes: {} }) // the same `requestId` with another idempotency key
  // One more than can still be promised: of 30,000 斤, 2000 are taken by the first appointment. If
  // the repeated request had counted as well, only 26,000 would be left.
  const more = { ...pickUp, items: [{ ...pickUp.items[0], expectQuantity: 28_001 }] }
  await expect(addWarehouseAppointment(more, createErrand())).rejects.toMatchObject({
    msg: '「皇冠梨」已有提货预约，只剩 28000 斤可约',
  })

  signIn('07')
  const waiting = await listAppointments({ ...PAGE, status: 1, scope: 'all' })
  // Confirms from the other side that the repeated request didn't create a second appointment.
  expect(waiting.rows.filter(({ appointmentType }) => appointmentType === 2)).toHaveLength(1)
  await acceptAppointment(waiting.rows[0]!.appointmentId, createErrand())
  await writeOffAppointment(waiting.rows[0]!.appointmentId, createErrand())

  signIn('06')
  const receipt = (await listMyWarrants(PAGE)).rows.find((one) => one.warrantNo === warrantNo)
  expect([receipt?.quantity, (await listPickableWarrants())[0]?.availQuantity]).toEqual([28_000, 28_000])
  const [written] = (await listWarrantFlows({ type: 'STATUS', warrantNo: warrantNo! })).slice(-1)
  expect(written?.subject).toBe('皇冠梨 30030斤') // the quantity that arrived, not what is left
  // This is the difference between the 30,030 斤 that arrived and the 30,000 that were there before
  // the pick-up.
  expect((await listCountedBatches(true)).map(({ diffQuantity }) => diffQuantity)).toEqual([-30])
  expect(await listCountedBatches(false)).toHaveLength(2)
})

it("issues a warrant for goods in the market's own warehouse, and values them a minute later", async () => {
  const { signIn } = connectDemo('07')
  const [arrival] = (await listAppointments({ ...PAGE, status: 2, scope: 'all' })).rows
  await writeOffAppointment(arrival!.appointmentId, createErrand())
  // Writing off the arrival doesn't put the goods in stock yet. The pending inbound document has
  // to be confirmed too before the owner gets a warrant.
  await confirmStockDoc('inbound', (await listPendingStockDocs())[0]!.id, createErrand())
  signIn('21')
  expect((await listMyWarrants(PAGE)).rows[0]).toMatchObject({ bizStatus: 20, quantity: 16_000, cargoName: '金乡白蒜' })
  // The value only appears with time, so the clock is moved on before the options are fetched.
  vi.setSystemTime(Date.now() + 60_000)
  const { warrants } = await getPledgeOptions()
  expect(warrants.find(({ baseQuantity }) => Number(baseQuantity) === 16_000)?.valuationPrice).toBe(3.4)
})

it('lets a subtenant use a room once both sides have signed the lease', async () => {
  const { signIn, market } = connectDemo('24')
  const wish = {
    channel: 2,
    whId: null,
    whName: null,
    tempType: 2,
    cargoCategoryId: 10020203,
    cargoCategory: '脐橙',
    expectQty: 10,
    qtyUnit: '吨',
    expectStart: dayAfter(0),
    expectEnd: dayAfter(60),
    expectRent: 120,
    rentUnit: 4,
    contactName: '韦春兰',
    contactPhone: '13800000024',
    remark: '',
    requestId: 'lease-demand-1',
  } as const
  await addLeaseDemand(wish, createErrand())

  // Has to happen before `signIn('01')`, so that this person acts for company 100102, which has
  // the room to let.
  market.people.find(({ userId }) => userId === 101)!.tenants = ['100102']
  signIn('01')
  const [demand] = (await listLeaseHallDemands(PAGE)).rows
  const rooms = await listLessorLocations()
  expect(rooms.map(({ locationNo }) => locationNo)).toEqual(['B02'])
  const leaseId = (await acceptLeaseDemand(demand!.demandId, rooms[0]!.locationId, createErrand()))!
  // A function and not a value, because both sides sign in this test and each needs a seal of its
  // own.
  const signature = async () => {
    const [seal] = await fetchSignatureList()
    return { password: 'fyw123456', pattern: '', signatureId: seal!.signatureId }
  }
  await expect(signLease(leaseId, await signature(), createErrand())).rejects.toMatchObject({
    msg: '租金还没有填写，暂不能签署',
  })
  // Until a fee is saved, the contract shows the unit that the demand asked for.
  expect((await fetchLeaseContract(leaseId))?.rentUnit).toBe(wish.rentUnit)
  const fee = { leaseId, rentAmount: 3000, rentUnit: 1, depositAmount: 0, payCycle: null }
  expect(await saveLeaseFee(fee, createErrand())).toEqual({ needResign: false })
  expect(await signLease(leaseId, await signature(), createErrand())).toEqual({ allSigned: false })
  // Saving the fee after a signature cancels that signature, even though the amounts are the same.
  // The lessor therefore signs again before the subtenant's turn.
  expect(await saveLeaseFee(fee, createErrand())).toEqual({ needResign: true })
  await signLease(leaseId, await signature(), createErrand())

  signIn('24')
  expect(await fetchLeaseContract(leaseId)).toMatchObject({ myRole: 'B', canSign: true, canEditFee: false })
  expect(await signLease(leaseId, await signature(), createErrand())).toEqual({ allSigned: true })
  expect((await listMyLeaseDemands(PAGE)).rows[0]).toMatchObject({ status: 6, leaseStatus: 2, acceptLocationNo: 'B02' })
  const site = (await loadMySitesAndSlots()).find(({ locationNo }) => locationNo === 'B02')!
  // The subtenant now has the room for the 60 days it asked for, counted from today.
  expect(site).toMatchObject({ source: 'sublease', daysLeft: 60 })
  expect(await makeSlots(site.locationId, 1, 4, createErrand())).toBe(2)

  signIn('01')
  const sublet = (await listMyLeasedSites()).find(({ locationNo }) => locationNo === 'B02')
  expect(sublet).toMatchObject({ occupied: true, sublesseeName: '桂兰柑橘', subleaseDaysLeft: 60 })
})

it('hands over a sublet room once the lessor has cleared it, and returns it once the subtenant has', async () => {
  const { signIn } = connectDemo('22')
  // Adds to the current mocked time, so the jumps pile up: 2 days and later 91 make 93.
  const daysLater = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000)
  const [{ whId, locationId } = {}] = await listMyLeasedSites()
  const beans = { cargoName: '豇豆', specText: null, batchNo: null, quantity: 500, unitName: '斤', ratio: 1 as const }
  const goods = { ...beans, baseQuantity: 500, locationId: locationId! }
  const header = { whId: whId!, planTime: '', remark: '' }
  // Creates the arrival without confirming it. The test uses this to leave documents pending while
  // the right to the room changes hands.
  const store = () =>
    createStockDoc('inbound', header, [{ ...goods, cargoCategory: null, originName: null }], createErrand())
  await store()
  await confirmLatest('inbound')
  // Switches to account 26 and leaves it signed in, even when signing is refused. That is why
  // `signIn('22')` follows before the lessor acts again.
  const sign = async () => {
    signIn('26')
    const [seal] = await fetchSignatureList()
    return signLease(6710, { password: 'fyw123456', pattern: '', signatureId: seal!.signatureId }, createErrand())
  }
  await expect(sign()).rejects.toMatchObject({ msg: '出租方还有货在这间仓里，暂不能签署' })

  signIn('22')
  // Sends out all 500 斤 that one call of `store` brings in, so the room is empty afterwards.
  const clear = async () => {
    const { stockId } = await stockAt('A03')
    await createStockDoc('outbound', { ...header, receiveAddr: '' }, [{ ...goods, stockId }], createErrand())
    await confirmLatest('outbound')
  }
  await clear()
  // This arrival is still pending when the lease is signed. Only goods that are really in the room
  // stand in the way of signing.
  await store()
  expect(await sign()).toEqual({ allSigned: true })
  // The lease is signed but hasn't begun, so the subtenant has no room yet and the lessor can
  // still confirm an arrival.
  expect(await loadMySitesAndSlots()).toEqual([])
  signIn('22')
  await confirmLatest('inbound')
  await store()

  daysLater(2)
  // After the lease has begun, the lessor may still take its goods out, but the arrival left
  // pending above can no longer be confirmed.
  await clear()
  const refused = { msg: '这间仓现在不归你用，请换一个位置' }
  await expect(confirmLatest('inbound')).rejects.toMatchObject(refused)
  signIn('26')
  await store()
  await confirmLatest('inbound')

  daysLater(91)
  // One day past the end, the subtenant still has the room because its goods are in it. Until they
  // are gone, the lessor can't store anything there.
  expect((await loadMySitesAndSlots())[0]).toMatchObject({ locationNo: 'A03', daysLeft: -1 })
  signIn('22')
  await expect(store()).rejects.toMatchObject(refused)
  signIn('26')
  await clear()
  expect(await loadMySitesAndSlots()).toEqual([])
  signIn('22')
  await store()
})

it('keeps the warrant and the pick-up appointments of goods that are moved within the warehouse', async () => {
  const { signIn } = connectDemo('06')
  const { stockId, whId, pickUp } = await pearsToFetch(10_000)
  await addWarehouseAppointment(pickUp, createErrand())
  const receipts = async () => (await listMyWarrants(PAGE)).rows.filter(({ cargoName }) => cargoName === '皇冠梨')
  const [{ warrantNo } = {}] = await receipts()

  signIn('07')
  const slots = (await loadMySitesAndSlots()).flatMap((site) => site.slots)
  const move = async (locationNo: string, moveQuantity: number) => {
    const { locationId: toLocationId } = slots.find((slot) => slot.locationNo === locationNo)!
    const goods = { stockId, toLocationId, moveQuantity, lossQuantity: 0 }
    await createStockDoc('move', { whId: whId!, remark: '' }, [goods], createErrand())
    await confirmLatest('move')
  }
  // Moves the whole batch. It keeps its `stockId`, which is why the next moves can use the same
  // one.
  await move('P01-4', 30_000)
  // 10,000 of the 30,000 斤 are promised to the appointment, so at most 20,000 may be split off.
  await expect(move('P01-3', 25_000)).rejects.toMatchObject({ msg: expect.stringContaining('已有提货预约') })
  await move('P01-3', 5000)
  const [waiting] = (await listAppointments({ ...PAGE, status: 1, scope: 'all' })).rows
  await acceptAppointment(waiting!.appointmentId, createErrand())
  await writeOffAppointment(waiting!.appointmentId, createErrand())

  signIn('06')
  // The 5000 that were split off have a receipt of their own. The original warrant stays with the
  // rest: 30,000 less 5000 moved and 10,000 picked up.
  expect(await receipts()).toMatchObject([
    { locationNo: 'P01-3', quantity: 5000 },
    { warrantNo, locationNo: 'P01-4', quantity: 15_000, bizStatus: 30 },
  ])
})

it('subtracts a shortage only once, even if two stocktakes have found it', async () => {
  connectDemo('25')
  const potatoes = await stockAt('C01-1')
  await count(potatoes, 75_980)
  // Passes the same batch object again, so both stocktakes have the same book quantity and report
  // the same shortage. Confirming the second must leave 75,980 and not subtract the difference
  // again.
  await count(potatoes, 75_980)
  const { rows } = await listStockDocs({ ...PAGE, type: 'stocktake' })
  for (const { id } of rows.slice(0, 2)) await confirmStockDoc('stocktake', id, createErrand())
  expect(await stockAt('C01-1')).toMatchObject({ quantity: 75_980 })
})

it('counts a scan only once, even if it is sent several times', async () => {
  connectDemo('07')
  const before = Number((await fetchScanStats())!.total)
  const scan = (code: string, key: string) => resolveScanCode({ code, deviceInfo: '' }, key, { showError: false })
  // A repeated key gets the same answer again but isn't counted, whereas a new key counts even for
  // the same code.
  for (const key of ['a', 'a', 'b']) expect(await scan('P01-2', key)).toMatchObject({ codeType: 'LOCATION' })
  for (const key of ['c', 'c']) await expect(scan('XYZ', key)).rejects.toMatchObject({ msg: '未识别该码' })
  // Five scans were sent with three different keys. The unknown code counts as well, once for its
  // two attempts.
  expect(Number((await fetchScanStats())!.total) - before).toBe(3)
})
