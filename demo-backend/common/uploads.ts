import { Hono, type Context } from 'hono'
import type { Id } from '@/core/format/id'
import { fullAddress, ok, refuse } from '../envelope'
import { perMarket, type Market } from '../market'
import { signedIn, type Demo } from '../session'

const files = perMarket(() => new Map<string, File>())

export const routes = new Hono<Demo>()

routes.post('/app/common/oss/upload', async (c) => {
  signedIn(c)
  return ok(c, await storeUpload(c, 'file'))
})

routes.get('/uploads/:ossId/:name', async (c) => {
  const file = files(c.var.market).get(c.req.param('ossId'))
  if (!file) return c.notFound()
  return c.body(await file.arrayBuffer(), 200, { 'Content-Type': file.type })
})

/** Stores the uploaded file in memory, and returns its id and URL. `field` is its name in the form data. */
export async function storeUpload(c: Context<Demo>, field: string) {
  const file = (await c.req.formData()).get(field)
  if (!(file instanceof File)) return refuse('没有收到文件')
  const ossId = storeFile(c.var.market, file)
  return { ossId, url: fileAddress(c.var.market, ossId, c.req.url), fileName: file.name }
}

/** Stores a file as if somebody had uploaded it. Returns its id. */
export function storeFile(market: Market, file: File, ossId = String(market.nextId())): string {
  files(market).set(ossId, file)
  return ossId
}

export function findFile(market: Market, idOrAddress: string): { ossId: string; file: File } | undefined {
  const ossId = /\/uploads\/(\w+)\//.exec(idOrAddress)?.[1] ?? idOrAddress
  const file = files(market).get(ossId)
  return file && { ossId, file }
}

/** The URL of an uploaded file, or of one of the drawings in `pictures/`. The `id` of a drawing is its path. */
export function fileAddress(market: Market, id: Id, url: string): string {
  const file = files(market).get(String(id))
  return fullAddress(url, file ? `uploads/${id}/${encodeURIComponent(file.name)}` : String(id))
}
