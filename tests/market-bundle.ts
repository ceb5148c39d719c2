import { readdirSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { build } from 'vite'

export const MARKET_BUNDLE = `node_modules/.vite/market-${process.pid}` // one for each run: several may run at once

/** Bundles the sample market for browser tests. Otherwise each test would load its many files one by one. */
export default async function setup() {
  const files = readdirSync('demo-backend', { recursive: true, encoding: 'utf8' })
  const sources = files.filter((file) => file.endsWith('.ts') && !/\.test\.ts$|^vite-plugin/.test(file))
  await build({
    mode: 'test',
    logLevel: 'warn',
    build: {
      outDir: MARKET_BUNDLE,
      copyPublicDir: false,
      minify: false,
      rolldownOptions: {
        input: Object.fromEntries(sources.map((file) => [file.slice(0, -'.ts'.length), `demo-backend/${file}`])),
        preserveEntrySignatures: 'strict',
        output: { entryFileNames: '[name].js', codeSplitting: { groups: [{ name: 'all' }] } },
      },
    },
  })
  return () => rm(MARKET_BUNDLE, { recursive: true })
}
