import { readFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

const ICON = /@tabler\/icons\/.*\.svg\?raw$/

/**
 * Reduces icon files to what is needed to draw them. A list renders hundreds of icons, so everything else in the files
 * would cost time.
 */
export function leanIcons(): Plugin {
  return {
    name: 'lean-icons',
    enforce: 'pre',
    load: {
      filter: { id: ICON },
      handler: async (id) =>
        `export default ${JSON.stringify(strokesOf(await readFile(id.replace('?raw', ''), 'utf8')))}`,
    },
  }
}

function strokesOf(file: string): string {
  return file
    .replace(/\s(xmlns|width|height|class)="[^"]*"/g, '')
    .replace('<path stroke="none" d="M0 0h24v24H0z" fill="none" />', '')
    .replace(/\s*\n\s*/g, ' ')
    .replace(/ ?([<>]) ?/g, '$1')
}
