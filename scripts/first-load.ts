import { gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'

/** What the home tab may load before its content, in kB, gzipped. */
const MOST = { script: 80, styles: 12 }

/** Says after a build what the home tab loads before its content, and fails above the limit. */
export function firstLoad(): Plugin {
  return {
    name: 'first-load',
    apply: (_, { command, mode }) => command === 'build' && mode === 'production',
    writeBundle: {
      order: 'post',
      handler(_, bundle) {
        const loaded = new Set<string>()

        function load(file: string) {
          const output = bundle[file]
          if (!output || loaded.has(file)) return
          loaded.add(file)
          if (output.type === 'chunk') [...output.imports, ...output.viteMetadata!.importedCss].forEach(load)
        }
        function weigh(ending: string) {
          const files = [...loaded].filter((file) => file.endsWith(ending)).map((file) => bundle[file]!)
          const sizes = files.map((file) => gzipSync(file.type === 'chunk' ? file.code : file.source).length)
          return sizes.reduce((sum, size) => sum + size, 0) / 1000
        }

        for (const file of Object.values(bundle)) if (file.type === 'chunk' && file.isEntry) load(file.fileName)
        const script = weigh('.js')
        const styles = weigh('.css')
        console.log(
          `\nBefore its content, the home tab loads ${script.toFixed(1)} kB of script and ${styles.toFixed(1)} kB of styles.`,
        )
        if (script > MOST.script || styles > MOST.styles) {
          this.error(
            `That is more than ${MOST.script} and ${MOST.styles} kB. What does the first page import that it could fetch later?`,
          )
        }
      },
    },
  }
}
