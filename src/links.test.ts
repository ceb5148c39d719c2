/*
 * Reads the sources of the app and the demo back end as text, and compares the parameters that
 * links pass with those that the pages read. One half collects the names that a file takes from
 * its query and follows its imports, since a page may leave the reading to another file. The other
 * half collects the links with their parameter names. Both rely on regular expressions, so a new
 * way to write a link or to read the query goes unseen until a pattern covers it.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { pageFileOf, ROUTES } from './routes'

const ROOT = join(import.meta.dirname, '..')
/**
 * Only the keys of the glob are used, so no module is loaded. They start with '/' at the project
 * root, the form that `importsIn` has to produce as well.
 */
const files = Object.keys(import.meta.glob(['/src/**/*.{ts,vue}', '/demo-backend/**/*.ts', '!**/*.test.ts']))
const sources = new Map(files.map((file) => [file, readFileSync(join(ROOT, file), 'utf8')]))

/** The field names in the source of an object literal or a destructuring pattern. */
function fieldNames(fields: string): string[] {
  // Nested braces and parentheses go first, so that their commas don't split a field: `id, extra:
  // { a: 1, b: 2 }` gives id and extra.
  const outer = fields.replace(/\{[^{}]*\}|\([^()]*\)/g, '')
  return outer.split(',').flatMap((field) => /^\s*(\w+)/.exec(field)?.[1] ?? [])
}

// ---- what pages read from their query

const TAKEN_TOGETHER = /\{([^{}]*)\}(?: = usePageQuery\(\)|: PageQuery|: PageParams)/g
const TAKEN_ALONE = /(?:usePageQuery\(\)|\bquery|\bparams)\??\.(\w+)/g

function namesTaken(source: string): string[] {
  // `query.` and `params.` are common in other code, so they count only in files that mention one
  // of these types or `usePageQuery`.
  if (!/PageQuery|PageParams/.test(source)) return []
  const fields = [...source.matchAll(TAKEN_TOGETHER), ...source.matchAll(TAKEN_ALONE)]
  return fields.flatMap(([, names = '']) => fieldNames(names))
}

function importsIn(file: string, source: string): string[] {
  // '@/routes' becomes '/src/routes' and is then found as '/src/routes.ts'. Paths that are not
  // among the sources are dropped.
  return [...source.matchAll(/(?:from |import\()'([@.][^']+)'/g)].flatMap(([, path = '']) => {
    const part = path.startsWith('@') ? path.replace('@', '/src') : join(file, '..', path)
    return [part, `${part}.ts`].filter((name) => sources.has(name))
  })
}

const parts = new Map(
  [...sources].map(([file, source]) => [file, { names: namesTaken(source), imports: importsIn(file, source) }]),
)

/** The names that a file reads from the query, including those in everything that it imports. */
function allNamesTaken(file: string, visited = new Set<string>()): string[] {
  // The shared `visited` set ends the recursion when files import each other.
  if (visited.has(file)) return []
  visited.add(file)
  const { names, imports } = parts.get(file)!
  return [...names, ...imports.flatMap((part) => allNamesTaken(part, visited))]
}

// ---- what links pass to pages

const LINK = /['"`]\/(pages[\w/-]+)(?:\?([^'"`]*))?['"`](?: as const)?(?:, (?:params: )?\{((?:[^{}]|\{[^{}]*\})*)\})?/g

function linksIn(source: string): { page: string; names: string[] }[] {
  const addresses = new Map(
    [...source.matchAll(/const (\w+) = ('\/pages[^']+')/g)].map(([, name, address = '']) => [name, address]),
  )
  // Puts addresses kept in constants back into the text, where `LINK` can find them. Inside a
  // template the quotes are cut off, but as an argument the address keeps them, because `LINK`
  // needs them.
  const spelt = source
    .replace(/\$\{(\w+)\}(?=\?)/g, (text, name) => addresses.get(name)?.slice(1, -1) ?? text)
    .replace(/(?<=\()[A-Z_]+(?=, \{)/g, (name) => addresses.get(name) ?? name)
  return [...spelt.matchAll(LINK)].map(([, page = '', query = '', params = '']) => ({
    page,
    names: [...(query.match(/(?<=^|&)\w+(?==)/g) ?? []), ...fieldNames(params)],
  }))
}

const links = [...sources].flatMap(([file, source]) => linksIn(source).map((link) => ({ file, ...link })))

it('finds no link with a query parameter that its page does not read', () => {
  const taken = new Map<string, string[]>(ROUTES.map(({ path }) => [path, allNamesTaken(`/src/${pageFileOf(path)}`)]))
  const strays = links.flatMap(({ file, page, names }) => {
    // Pages that are not in `ROUTES` are skipped, as nothing is known of what they read.
    const unread = names.filter((name) => taken.has(page) && !taken.get(page)!.includes(name))
    return unread.map((name) => `${file}: ${page} takes no "${name}"`)
  })
  expect(strays).toEqual([])
})
