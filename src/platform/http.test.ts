/*
 * Runs `request`, `upload` and `download` against a real HTTP server on this machine. The server
 * mostly echoes what it received, so the tests can compare the URL, headers and body as they were
 * sent. A few paths give slow, broken or plain answers instead. All tests share the server, which
 * starts before the first and stops after the last.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { fileAt, keepFile } from './files'
import { request } from './http'
import { download, upload } from './transfers'

/** Sends each request back as JSON, except on a few paths with other answers. */
async function answer(incoming: IncomingMessage, response: ServerResponse) {
  const body = await text(incoming)
  // Leaves the request open without an answer, so that only the caller's timeout can end it.
  if (incoming.url === '/slow') return
  // Sends the headers and the start of a JSON body before it cuts the connection, so the failure
  // comes while the body is being read.
  if (incoming.url === '/cut') return void response.write('{"code"', () => incoming.socket.destroy())
  if (incoming.url === '/words') return void response.end('busy')
  if (incoming.url?.startsWith('/report')) return void response.writeHead(200, { 'content-length': 4 }).end('%PDF')
  response.writeHead(incoming.url === '/missing' ? 404 : 200, { 'Content-Type': 'application/json', 'X-Kind': 'echo' })
  response.end(JSON.stringify({ url: incoming.url, method: incoming.method, header: incoming.headers, body }))
}

const server = createServer((incoming, response) => void answer(incoming, response))
let base = ''

beforeAll(async () => {
  // Port 0 lets the system pick a free one, which is why `base` is only known once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
// The request to "/slow" was never answered, so its connection may still be open. `close` alone
// would wait for it.
afterAll(() => server.close().closeAllConnections())

// Empty strings are kept as "empty=", spaces become %20 rather than a plus sign, and a list is
// joined with commas: [3, 4] gives "3%2C4". A path that already has a query is continued with "&".
it.each([
  { path: '/list', data: {}, url: '/list' },
  { path: '/list', data: undefined, url: '/list' },
  {
    path: '/list',
    data: { word: '番茄 & 葱', empty: '', page: 1 },
    url: '/list?word=%E7%95%AA%E8%8C%84%20%26%20%E8%91%B1&empty=&page=1',
  },
  { path: '/list?a=1', data: { b: 2 }, url: '/list?a=1&b=2' },
  { path: '/list', data: { statuses: [3, 4] }, url: '/list?statuses=3%2C4' },
])('requests $url', async ({ path, data, url }) => {
  const { data: echo } = await request({ url: base + path, method: 'GET', data })
  expect(echo).toMatchObject({ url, method: 'GET', body: '' })
})

it.each([{ data: { name: null, count: 0 } }, { data: ['7', '8'] }])('sends $data as it is', async ({ data }) => {
  const { data: echo } = await request({ url: `${base}/save`, method: 'POST', data, header: { clientid: 'c1' } })
  expect(echo).toMatchObject({ method: 'POST', header: { clientid: 'c1' }, body: JSON.stringify(data) })
})

it.each<{ header: Record<string, string>; wants?: string }>([
  { header: { Authorization: 'Bearer a' }, wants: 'no-cache' },
  { header: {} },
])('bypasses the cache only for signed-in users: $header', async ({ header, wants }) => {
  // Without an `Authorization` header, the echo must have no cache header at all, so `wants` is
  // undefined.
  const { data: echo } = await request({ url: `${base}/list`, method: 'GET', header })
  expect((echo as { header: Record<string, string> }).header['cache-control']).toBe(wants)
})

it('resolves for every answer, with header names in lower case', async () => {
  expect(await request({ url: `${base}/missing`, method: 'GET' })).toMatchObject({
    statusCode: 404,
    header: { 'x-kind': 'echo' },
  })
  // A body that is not JSON is handed over as text instead of causing an error.
  expect(await request({ url: `${base}/words`, method: 'GET' })).toMatchObject({ statusCode: 200, data: 'busy' })
})

it.each([
  { what: 'a slow answer', path: '/slow', errMsg: 'request:fail timeout' },
  { what: 'a connection that breaks off', path: '/cut', errMsg: 'request:fail' },
])('rejects $what', async ({ path, errMsg }) => {
  await expect(request({ url: base + path, method: 'GET', timeout: 300 })).rejects.toMatchObject({ errMsg })
})

it('rejects after the timeout even if `fetch` ignores the signal, and reports an abort', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch')
  // This promise never settles, so the rejection has to come from a timer in `request` itself.
  fetch.mockReturnValueOnce(new Promise(() => {}))
  await expect(request({ url: base, method: 'POST', timeout: 20 })).rejects.toMatchObject({
    errMsg: 'request:fail timeout',
  })
  fetch.mockRejectedValueOnce(new DOMException('Fetch is aborted', 'AbortError'))
  await expect(request({ url: base, method: 'GET' })).rejects.toMatchObject({ errMsg: 'request:fail abort' })
  fetch.mockRestore()
})

it('uploads a file under its name, with the other fields', async () => {
  const filePath = keepFile(new Blob(['pixels'], { type: 'image/png' }), '公章.png')
  const { data } = await upload({ url: `${base}/upload`, filePath, name: 'avatarfile', formData: { kind: '3' } })
  const { header, body } = data as { header: Record<string, string>; body: string }
  expect(header['content-type']).toMatch(/^multipart\/form-data; boundary=/)
  expect(body).toMatch(/name="kind"\s+3\s/)
  expect(body).toMatch(/name="avatarfile"; filename="公章.png"\s+Content-Type: image\/png\s+pixels/)
})

it("keeps Chinese file names intact in Android's shell, which sends one byte for each character", async () => {
  // The modules are loaded afresh while the stub is in place, so that whatever they read from
  // `Capacitor` at load time says Android.
  vi.stubGlobal('Capacitor', { getPlatform: () => 'android' })
  vi.resetModules()
  // Both must come from the same fresh load. A file kept through the `keepFile` imported above
  // would be in another module's map, and the upload would not find it.
  const [files, transfers] = await Promise.all([import('./files'), import('./transfers')])
  vi.unstubAllGlobals()
  const filePath = files.keepFile(new Blob(['%PDF']), '第一季账单.pdf')
  const { data } = await transfers.upload({ url: `${base}/upload`, filePath, name: 'file' })
  const [, name = ''] = /filename="(.*)"/.exec((data as { body: string }).body) ?? []
  // Each character of the received name stands for one byte of its UTF-8 form: 第 arrives as three
  // characters, E7 AC AC. Turning them back into bytes and decoding these gives the name.
  expect(Buffer.from(name, 'latin1').toString()).toBe('第一季账单.pdf')
})

it('rejects the upload of an unknown file', async () => {
  // Only paths that `keepFile` has returned can be uploaded, never one from the disk.
  await expect(upload({ url: base, filePath: '/etc/passwd', name: 'file' })).rejects.toHaveProperty('errMsg')
})

// The name comes from the last part of the URL's path, without the query and decoded. Slashes that
// appear through decoding turn into hyphens: "..%2F..%2Fapp.js" becomes "..-..-app.js".
it.each([
  { address: '/report.pdf?id=5', name: 'report.pdf' },
  { address: '/report/%E8%B4%B7%E6%AC%BE%E5%90%88%E5%90%8C.docx', name: '贷款合同.docx' },
  { address: '/report/..%2F..%2Fapp.js', name: '..-..-app.js' },
])('downloads $address to a path that ends in "$name"', async ({ address, name }) => {
  const { statusCode, tempFilePath } = await download({ url: base + address })
  expect([statusCode, tempFilePath.split('#/')[1], fileAt(tempFilePath).name]).toEqual([200, name, name])
  expect(await fileAt(tempFilePath).text()).toBe('%PDF')
})
