import { Hono } from 'hono'
import type { ScanTarget } from '@/api/scan'
import type { PageUrl } from '@/routes'
import { ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'

interface Scannable {
  /** Requests can name the object by this or by its `objectNo`. */
  id: string | number
  objectNo: string
  route?: PageUrl
}

/** The objects that can have a QR code, by the `type` in the code's link. */
const SCANNABLES: Record<string, (market: Market) => Scannable[]> = {
  'quality.trace': ({ entries }) => entries.map(({ entryId, traceCode }) => ({ id: entryId, objectNo: traceCode })),
  'quality.test': ({ tests }) => tests.map(({ testId, testNo }) => ({ id: testId, objectNo: testNo })),
  'quality.receipt': ({ tests }) => tests.map(({ testId, requestId }) => ({ id: testId, objectNo: `${requestId}` })),
  'quality.appointment': ({ bookings }) =>
    bookings.map(({ bookingId, bookingNo }) => {
      const route = `/pages-quality/booking-detail/index?id=${bookingId}&scan=1` as const
      return { id: bookingId, objectNo: bookingNo, route }
    }),
  'merchant.detail': merchants,
  'merchant.archive': merchants,
  'vehicle.archive': ({ vehicles }) => vehicles.map(({ vehicleId, plateNo }) => ({ id: vehicleId, objectNo: plateNo })),
  'warehouse.location': ({ warehouses }) =>
    warehouses
      .flatMap(({ rooms }) => rooms.flatMap((room) => [room, ...room.slots]))
      .map(({ locationId, locationNo }) => ({ id: locationId, objectNo: locationNo })),
  'finance.warrant': ({ warrants }) =>
    warrants.map(({ warrantId, warrantNo }) => ({ id: warrantId, objectNo: warrantNo })),
  'trade.order': ({ orders }) =>
    orders.map(({ id, bizNo }) => ({ id, objectNo: bizNo, route: `/pages-trade/order/detail?id=${id}` })),
}

export const routes = new Hono<Demo>()

/** Finds the object behind a scanned link. `token` is the last part of the link, as `codeLink` has made it. */
routes.post('/app/scan/decrypt', async (c) => {
  signedIn(c)
  const { type, token } = await c.req.json<{ type: string; token: string }>()
  return ok(c, findTarget(c.var.market, type, decodeURIComponent(token.replace('no-', '').replaceAll('_', '%'))))
})

routes.post('/app/scan/resolve', async (c) => {
  signedIn(c)
  const { type, code } = await c.req.json<{ type: string; code: string }>()
  return ok(c, findTarget(c.var.market, type, code))
})

/** Returns the text to show or print as an object's QR code. */
routes.get('/app/scan/qrcode', (c) => {
  signedIn(c)
  const { type = '', bizKey = '' } = c.req.query()
  const { objectNo } = findTarget(c.var.market, type, bizKey)
  return ok(c, { content: codeLink(c.req.url, type, objectNo) })
})

/**
 * The link in an object's QR code. Its last part, the token, is "no-" and the object's number, URL-encoded with `_` in
 * place of `%`.
 */
export function codeLink(url: string, type: string, objectNo: string): string {
  const token = encodeURIComponent(objectNo).replaceAll('%', '_')
  return new URL(`/q/${type}/no-${token}`, url).href
}

function findTarget(market: Market, type: string, code: string) {
  const found = SCANNABLES[type]?.(market).find(({ id, objectNo }) => isSameId(id, code) || isSameId(objectNo, code))
  const { objectNo, route } = found ?? refuse('未找到该码对应的记录')
  return { type, code: objectNo, objectNo, route } satisfies ScanTarget
}

function merchants({ companies }: Market): Scannable[] {
  return companies.map(({ tenantCode }) => ({ id: `MC${tenantCode}`, objectNo: tenantCode }))
}
