import { Hono, type Context } from 'hono'
import type { Id } from '@/core/format/id'
import { fullAddress, ok, refuse } from '../envelope'
import { ownRecords, type Market } from '../market'
import { signedIn, type Demo } from '../session'

const files = ownRecords(() => new Map<string, File>())

export const routes = new Hono<Demo>()

routes.post('/app/common/oss/upload', async (c) => {
  signedIn(c)
  return ok(c, await keepUpload(c, 'file'))
})

routes.get('/uploads/:ossId/:name', async (c) => {
  const file = files(c.var.market).get(c.req.param('ossId'))
  if (!file) return c.notFound()
  return c.body(await file.arrayBuffer(), 200, { 'Content-Type': file.type })
})

/** Keeps the file of a form's field in memory, and serves it from then on. */
export async function keepUpload(c: Context<Demo>, field: string) {
  const file = (await c.req.formData()).get(field)
  if (!(file instanceof File)) return refuse('没有收到文件')
  const ossId = keepFile(c.var.market, file)
  return { ossId, url: fileAddress(c.var.market, ossId, c.req.url), fileName: file.name }
}

/** In the object store, as if somebody had uploaded it. Answers its identifier. */
export function keepFile(market: Market, file: File, ossId = String(market.nextId())): string {
  files(market).set(ossId, file)
  return ossId
}

/** By its identifier, or by the address that it was given. */
export function findFile(market: Market, idOrAddress: string): { ossId: string; file: File } | undefined {
  const ossId = /\/uploads\/(\w+)\//.exec(idOrAddress)?.[1] ?? idOrAddress
  const file = files(market).get(ossId)
  return file && { ossId, file }
}

/** Where a file lies that somebody has uploaded, or one of our own pictures, which go by their path. */
export function fileAddress(market: Market, id: Id, url: string): string {
  const file = files(market).get(String(id))
  return fullAddress(url, file ? `uploads/${id}/${encodeURIComponent(file.name)}` : String(id))
}
