import { rm } from 'node:fs/promises'
import { build, preview } from 'vite'

/**
 * The built app with the sample market behind it. It answers many visits faster than the development server, which sends
 * each file by itself.
 */
export async function serveBuild(previewMode = 'test'): Promise<{ origin: string; close(): Promise<void> }> {
  const outDir = `node_modules/.vite/built-${process.pid}` // of this run only: another may be under way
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
