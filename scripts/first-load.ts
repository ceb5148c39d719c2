import { existsSync } from 'node:fs'
import { isAbsolute, relative } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Plugin, Rolldown } from 'vite'

/** What the home tab may load before its content, in kB, gzipped. */
const MAX_KB = { script: 74, styles: 5.8 }

/**
 * Prints after a production build how much the home tab loads before its content. Above the limit, the build fails.
 * With an `.env.production.local`, there is only a warning, because a deployment's own settings can make the script
 * larger.
 */
export function firstLoad(): Plugin {
  return {
    name: 'first-load',
    apply: (_, { command, mode }) => command === 'build' && mode === 'production',
    writeBundle: {
      order: 'post',
      handler(_, bundle) {
        const files = filesAtStart(bundle)
        const script = gzippedKb(files.filter((file) => file.fileName.endsWith('.js')))
        const styles = gzippedKb(files.filter((file) => file.fileName.endsWith('.css')))
        const sizes = `${script.toFixed(1)} kB of script and ${styles.toFixed(1)} kB of styles`
        if (script > MAX_KB.script || styles > MAX_KB.styles) {
          const limits = `more than ${MAX_KB.script} and ${MAX_KB.styles}`
          const longest = script > MAX_KB.script ? `\n${longestScripts(files)}` : ''
          const error = `Before its content, the home tab loads ${sizes}: ${limits}.${longest}`
          if (!existsSync('.env.production.local')) this.error(error)
          this.warn(error)
        }
        console.log(`Before its content, the home tab loads ${sizes}.`)
      },
    },
  }
}

type OutputFile = Rolldown.OutputBundle[string]

/** The entry file, which contains the home tab, and everything that it imports. */
function filesAtStart(bundle: Rolldown.OutputBundle): OutputFile[] {
  const files = new Set<OutputFile>()

  function add(file: OutputFile | undefined) {
    if (!file || files.has(file)) return
    files.add(file)
    if (file.type === 'chunk')
      for (const name of [...file.imports, ...file.viteMetadata!.importedCss]) add(bundle[name])
  }
  for (const file of Object.values(bundle)) if (file.type === 'chunk' && file.isEntry) add(file)
  return [...files]
}

/** Lists the longest files of the app itself. Packages are left out, since they rarely grow. */
function longestScripts(files: OutputFile[]): string {
  const modules = files.flatMap((file) => (file.type === 'chunk' ? Object.entries(file.modules) : []))
  const lines = modules
    .filter(([id]) => isAbsolute(id) && !id.includes('node_modules'))
    .sort(([, a], [, b]) => b.renderedLength - a.renderedLength)
    .slice(0, 15)
    .map(([id, { renderedLength }]) => `${(renderedLength / 1000).toFixed(1)} kB ${relative('.', id.split('?')[0]!)}`)
  return ['Our longest files in it, before compression:', ...lines].join('\n')
}

function gzippedKb(files: OutputFile[]): number {
  const sizes = files.map((file) => gzipSync(file.type === 'chunk' ? file.code : file.source).length)
  return sizes.reduce((sum, size) => sum + size, 0) / 1000
}
