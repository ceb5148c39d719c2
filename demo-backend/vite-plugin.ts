import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import sharp from 'sharp'
import { runnerImport, type Connect, type Plugin } from 'vite'
import type { DemoBackend } from './app'

const FOLDER = fileURLToPath(new URL('.', import.meta.url))
const OWN_ADDRESSES = /^\/(app|uploads|goods|people|places|signs)\/|^\/\?(.*&)?as=/

/**
 * Connects the sample back end to the development and preview servers. No build contains it. A preview in the mode
 * "sparse" gets incomplete answers: see `sparseAnswer`.
 */
export function demoBackend(): Plugin {
  let backend: Promise<DemoBackend> | undefined
  let isSparse = false

  async function openBackend(): Promise<DemoBackend> {
    const { module } = await runnerImport<typeof import('./app')>(`${FOLDER}app.ts`, {
      resolve: { tsconfigPaths: true },
    })
    return module.createDemoBackend({ isSparse })
  }

  const site = new Hono()
    .get('/:folder{goods|people|places}/:name', async (c) => {
      const { folder, name } = c.req.param()
      const photo = await photoOf(`${FOLDER}pictures/${folder}/${name}`)
      return photo ? c.body(photo, 200, { 'Content-Type': 'image/webp' }) : c.notFound()
    })
    .get('/signs/*', serveStatic({ root: `${FOLDER}pictures` }))
    .all('*', async (c) => (await (backend ??= openBackend())).fetch(c.req.raw))
  const listener = getRequestListener(site.fetch, { overrideGlobalObjects: false })
  const middleware: Connect.NextHandleFunction = (request, response, next) =>
    OWN_ADDRESSES.test(request.url ?? '') ? void listener(request, response) : next()

  return {
    name: 'demo-backend',
    apply: 'serve',
    configureServer({ middlewares, watcher }) {
      middlewares.use(middleware)
      watcher.on('all', (_, file) => {
        if (file.startsWith(FOLDER)) backend = undefined
      })
    },
    configurePreviewServer({ middlewares, config }) {
      isSparse = config.mode === 'sparse'
      middlewares.use(middleware)
    },
  }
}

const photos = new Map<string, Promise<Uint8Array<ArrayBuffer>>>()

/**
 * Converts an SVG drawing to WebP, the format of a real market's photos. Phones would render an SVG anew each time it
 * scrolls into view.
 */
function photoOf(file: string) {
  if (!photos.has(file)) {
    if (!existsSync(file)) return
    photos.set(
      file,
      sharp(file)
        .webp({ quality: 70 })
        .toBuffer()
        .then((data) => new Uint8Array(data)),
    )
  }
  return photos.get(file)
}
