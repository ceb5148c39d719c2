import { rm } from 'node:fs/promises'
import { build, preview } from 'vite'

/**
 * Builds the app, and serves it with the sample market as its back end. For many visits, this is faster than the
 * development server, which sends every source file separately. With the `previewMode` "sparse", the sample market
 * leaves out values as a real back end may do: see `sparseAnswer`.
 */
export async function serveBuild(previewMode = 'test'): Promise<{ origin: string; close(): Promise<void> }> {
  const outDir = `node_modules/.vite/built-${process.pid}` // one for each run: several may run at once
  const options = { mode: 'test', logLevel: 'warn', build: { outDir, minify: false } } as const
  await build(options)
  const headers = { 'Cache-Control': 'max-age=3600' }
  const server = await preview({ ...options, mode: previewMode, preview: { port: 5300, headers } })
  return {
    origin: new URL(server.resolvedUrls!.local[0]!).origin,
    async close() {
      await server.close()
      await rm(outDir, { recursive: true })
    },
  }
}
