/*
 * Looks up what a scanned code stands for, counts the scans of each user, and carries out the
 * steps that can follow. The lookup answers with the object's id, its status and the actions that
 * are possible now. The app sends a chosen step as a separate request, where task steps check the
 * status again, since it may have changed in between. Scans and tasks are kept per market. An
 * ordinary task goes from 1 to 2 to 3 through start and finish, while a put-away task goes
 * straight from 1 to 3.
 */
import { Hono, type Context } from 'hono'
import type { ScanResolution } from '@/api/warehouse-work'
import type { Id } from '@/core/format/id'
import { isStockDocOpen, stockDocStatusLabel, APPOINTMENT_STATUS, STOCK_STATUS } from '@/domain/warehouse-const'
import type { Tour, Write } from '../app'
import { datedNumber, timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { appointments } from './appointments'
import { canConfirm, confirmDocument, documentsOf, documentToChange, findDocument } from './documents'
import { addLogEntry, findBatch } from './ledger'
import { findPlace, isMarketsOwn, MARKET, ownPlace, placeNo } from './places'
import { visibleBatches } from './stock'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/home/index' },
  { url: '/pages-logistics/warehouse/home/index', as: '06' },
  { url: '/pages-logistics/warehouse/home/index', as: '07' },
  { url: '/pages-logistics/warehouse/home/index', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/home/index', as: '12', note: '没有企业' },
  { url: '/pages-logistics/warehouse/home/index', as: '21', note: '今天到期' },
  { url: '/pages-logistics/warehouse/home/index', as: '25', note: '有待办' },
  { url: '/pages-logistics/scan/index', as: '07' },
  { url: '/pages-logistics/scan/index?code=P01-2', as: '07', note: '库位' },
  { url: '/pages-logistics/scan/index?raw=P01-2', as: '07', note: '还没有查询' },
]

/** The creation time of a sample document. `datedNumber` puts its day into the document's number. */
const minutesAgo = (minutes: number) => timeText(new Date(Date.now() - minutes * 60_000))

export const WRITES: Write[] = [
  {
    url: `/pages-logistics/scan/index?code=${datedNumber('RW', 801)}`,
    as: '07',
    tap: ['开始任务'],
    // The tasks begin as 1, 2, 1, so only the first one changes. These results depend on the order
    // of the list in `tasks`.
    look: (market) => tasks(market).map(({ status }) => status),
    result: [2, 2, 1],
  },
  {
    url: `/pages-logistics/scan/index?code=${datedNumber('RW', 802)}`,
    as: '07',
    open: '完成任务',
    fill: { 实际完成量: '24.5' },
    tap: ['确定'],
    look: (market) => tasks(market).map(({ doneQty }) => doneQty ?? 0),
    result: [0, 24.5, 0],
  },
  {
    url: `/pages-logistics/scan/index?code=${datedNumber('RK', 6481, minutesAgo(70))}`,
    as: '25',
    tap: ['确认入库', '确定'],
    look: (market) => findDocument(market, 'inbound', 6481)?.status,
    result: 5,
  },
  {
    url: `/pages-logistics/scan/index?code=${datedNumber('CK', 6482, minutesAgo(50))}`,
    as: '25',
    tap: ['确认出库', '确定'],
    look: (market) => findDocument(market, 'outbound', 6482)?.status,
    result: 4,
  },
]

const PAST_SCANS = 38

interface Scan {
  /** The idempotency key of the request. It is the same when the app sends a scan again. */
  key: string
  userId: number
  time: string
  isKnown: boolean
}

/**
 * Sample scans, spread over the last one to eight days. Only indexes 0 and 19 are unknown codes,
 * so 2 of the 38 count as failed.
 */
export const scans = perMarket((): Scan[] =>
  Array.from({ length: PAST_SCANS }, (_, index) => ({
    key: `past-${index}`,
    userId: 107,
    time: `-${1 + (index % 8)}d 06:20`,
    isKnown: index % 19 > 0,
  })),
)

/** A task for the keepers of the market's own warehouse. */
interface Task {
  taskId: number
  taskNo: string
  name: string
  /** 1: to be started, 2: under way, 3: done. */
  status: number
  planQty: number
  /**
   * Set when an ordinary task is finished. Put-away tasks never get it.
   */
  doneQty?: number
  /** For put-away tasks: the batch that has to be moved to its place. */
  stockId?: number
}

/**
 * Indexed by `status`. The empty first item is there because the codes begin at 1.
 */
const TASK_STATUS = ['', '待开始', '进行中', '已完成']

/**
 * A `stockId` is what makes a task a put-away task. Its batch must still be in stock when the task
 * is finished, otherwise `findBatch` refuses.
 */
export const tasks = perMarket((): Task[] => [
  { taskId: 6801, taskNo: 'RW{-0}801', name: 'P01 理货', status: 1, planQty: 40 },
  { taskId: 6802, taskNo: 'RW{-0}802', name: 'P02 码垛', status: 2, planQty: 25 },
  { taskId: 6803, taskNo: 'SJ{-1}803', name: '商都土豆上架', status: 1, planQty: 50_000, stockId: 6310 },
])

// ---- looking up codes, and counting scans

function resolve(c: Context<Demo>, code: string): ScanResolution | undefined {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  // The whole number has to match, but upper and lower case are treated alike.
  const is = (number: string) => number.toUpperCase() === code.toUpperCase()
  // The first match wins, so a code that is both a place and a batch number resolves to the place.
  // Tasks are only looked up for the market's own staff.
  return (
    placeBy(market, is) ??
    batchBy(market, tenantCode, is) ??
    documentBy(market, tenantCode, is) ??
    (tenantCode === MARKET ? taskBy(market, is) : undefined) ??
    appointmentBy(market, tenantCode, is)
  )
}

type IsCode = (number: string) => boolean

/**
 * Takes no company, so places resolve for every signed-in user. Whether a place can be used is
 * checked later, as `ownPlace` does for put-away.
 */
function placeBy({ warehouses }: Market, is: IsCode): ScanResolution | undefined {
  for (const { whName, rooms } of warehouses) {
    // A room comes before its slots, and an earlier warehouse before a later one, if the same
    // number occurs twice.
    const place = rooms.flatMap((room) => [room, ...room.slots]).find(({ locationNo }) => is(locationNo))
    if (!place) continue
    const { locationId: objectId, locationNo } = place
    const about = { displayName: `${whName} ${locationNo}`, objectNo: locationNo, objectId, locationNo }
    return { codeType: 'LOCATION', ...about, actions: ['QUERY', 'MOVE', 'STOCKTAKE'] }
  }
}

function batchBy(market: Market, tenantCode: string, is: IsCode): ScanResolution | undefined {
  const batch = visibleBatches(market, tenantCode).find(({ batchNo }) => is(batchNo))
  if (!batch) return undefined
  const { stockId, cargoName: displayName, batchNo, locationId, stockStatus, availQuantity } = batch
  // A batch with nothing available can only be viewed. That includes pledged batches, as `freeze`
  // sets their available quantity to 0.
  return {
    codeType: 'STOCK',
    displayName,
    objectNo: batchNo,
    objectId: stockId,
    batchNo,
    locationNo: placeNo(findPlace(market, locationId)!),
    stockId,
    status: STOCK_STATUS[stockStatus],
    actions: availQuantity > 0 ? ['QUERY', 'MOVE', 'OUTBOUND'] : ['QUERY'],
  }
}

function documentBy(market: Market, tenantCode: string, is: IsCode): ScanResolution | undefined {
  const doc = documentsOf(market, tenantCode).find(({ type, no }) => ['inbound', 'outbound'].includes(type) && is(no))
  if (!doc) return undefined
  const { type, id: objectId, no: objectNo, status, lines } = doc
  const codeType = type.toUpperCase()
  // Confirming is only offered if the document is still open and this company may confirm it. The
  // names of the actions come from the type: `inbound` gives `INBOUND_CONFIRM` and
  // `INBOUND_DETAIL`.
  const isOpen = isStockDocOpen(type, status) && canConfirm(market, doc, tenantCode)
  return {
    codeType,
    displayName: lines.map(({ cargoName }) => cargoName).join('、'),
    objectNo,
    objectId,
    status: stockDocStatusLabel(type, status),
    actions: [...(isOpen ? [`${codeType}_CONFIRM`] : []), `${codeType}_DETAIL`],
  }
}

function taskBy(market: Market, is: IsCode): ScanResolution | undefined {
  const task = tasks(market).find(({ taskNo }) => is(taskNo))
  if (!task) return undefined
  const { taskId: objectId, taskNo: objectNo, name: displayName, status, stockId } = task
  // Put-away tasks have a single step until they are done. For others the status is the index: 1
  // gives `TASK_START`, 2 gives `TASK_FINISH`. A finished task gets an empty string, which the
  // next line removes, so that only `TASK_DETAIL` is left.
  const next = stockId ? (status < 3 ? 'PUTAWAY_CONFIRM' : '') : ['', 'TASK_START', 'TASK_FINISH', ''][status]
  const actions = [next ?? '', 'TASK_DETAIL'].filter(Boolean)
  return { codeType: 'TASK', displayName, objectNo, objectId, stockId, status: TASK_STATUS[status], actions }
}

function appointmentBy(market: Market, tenantCode: string, is: IsCode): ScanResolution | undefined {
  // The market finds the appointments of all companies, a merchant only its own.
  const found = appointments(market).find(
    (one) => is(one.appointmentNo) && (tenantCode === MARKET || one.tenantCode === tenantCode),
  )
  if (!found) return undefined
  const { appointmentId: objectId, appointmentNo: objectNo, status, appointmentType } = found
  const displayName = appointmentType === 2 ? '预约提货' : '预约到货'
  // Exactly one action: arrival for a delivery with status 2, the details in all other cases.
  const actions = [status === 2 && appointmentType === 1 ? 'ARRIVAL' : 'APPOINTMENT_DETAIL']
  return { codeType: 'APPOINTMENT', displayName, objectNo, objectId, status: APPOINTMENT_STATUS[status], actions }
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/scan/resolve', (c) => {
  const { userId } = signedIn(c).person
  const found = resolve(c, c.req.query('code')?.trim() ?? '')
  // A request without a key gets a random one, so it counts as a scan of its own.
  const key = c.req.header('Idempotency-Key') ?? crypto.randomUUID()
  const isNew = !scans(c.var.market).some((scan) => scan.key === key)
  // Has to happen before the refusal below, otherwise unknown codes would never show up as failed.
  // A scan that is sent again is looked up again but not counted twice.
  if (isNew) scans(c.var.market).push({ key, userId, time: timeText(), isKnown: Boolean(found) })
  return ok(c, found ?? refuse('未识别该码'))
})

routes.get('/app/warehouse/scan/stats', (c) => {
  const { userId } = signedIn(c).person
  const days = Number(c.req.query('days') ?? 7)
  // A rolling window of `days` times 24 hours, not calendar days. Times are compared as text
  // below, so both sides need the format of `timeText`.
  const since = timeText(new Date(Date.now() - days * 86_400_000))
  const own = scans(c.var.market).filter((scan) => scan.userId === userId && scan.time >= since)
  return ok(c, { days, total: own.length, failed: own.filter(({ isKnown }) => !isKnown).length })
})

// ---- steps after a scan

function taskToChange(c: Context<Demo>, id: unknown, status: number): Task {
  if (signedIn(c).tenantCode !== MARKET) refuse('只有仓库管理员能处理任务')
  const task = tasks(c.var.market).find(({ taskId }) => isSameId(taskId, id)) ?? refuse('任务不存在')
  // The status must be exactly the expected one, so a second tap on the same step is refused.
  // Callers change the returned task directly, as it is the object in the list.
  if (task.status !== status) refuse('任务状态已变化，请重新扫码')
  return task
}

routes.post('/app/warehouse/work/task/start', async (c) => {
  const { taskId } = await c.req.json<{ taskId: Id }>()
  taskToChange(c, taskId, 1).status = 2
  return ok(c, null)
})

routes.post('/app/warehouse/work/task/finish', async (c) => {
  const { taskId, doneQty } = await c.req.json<{ taskId: Id; doneQty?: number }>()
  const task = taskToChange(c, taskId, 2)
  // Without a quantity the task counts as done to plan: 25 planned gives 25. A given quantity is
  // kept, even 0.
  Object.assign(task, { status: 3, doneQty: doneQty ?? task.planQty })
  return ok(c, null)
})

routes.put('/app/warehouse/putaway/:id/scan-finish', async (c) => {
  const { market } = c.var
  const { locationId } = await c.req.json<{ locationId: Id }>()
  // Expects 1, because put-away tasks are never started separately.
  const task = taskToChange(c, c.req.param('id'), 1)
  const place = ownPlace(market, MARKET, locationId)
  // `ownPlace` alone isn't enough, as it accepts any room that the market can use, not just those
  // in its own warehouse. Tasks without a batch are refused here, too.
  if (!isMarketsOwn(place.warehouse) || !task.stockId) refuse('请扫监管库的库位码')
  // The last check that can refuse. It comes before the first change, so a refusal leaves both
  // batch and task as they were.
  const batch = findBatch(market, task.stockId!)
  batch.locationId = (place.slot ?? place.room).locationId
  // The change is 0 because only the place is different. The entry still records where the goods
  // went and for which task.
  addLogEntry(market, batch, 0, { bizType: 6, bizNo: task.taskNo, remark: `上架到 ${placeNo(place)}` })
  task.status = 3
  return ok(c, null)
})

// Both types share one handler. `documentToChange` runs first, so if it refuses, nothing is
// confirmed.
for (const type of ['inbound', 'outbound'] as const) {
  routes.put(`/app/warehouse/${type}/:id/confirm`, (c) => {
    confirmDocument(c.var.market, documentToChange(c, type, c.req.param('id')))
    return ok(c, null)
  })
}
