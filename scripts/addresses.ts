import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { pageFileOf, ROUTES, routeOf } from '@/routes'
import { type Tour, TOUR, WRITES } from '../demo-backend/app'

const pages = ROUTES.map(({ path }) => path)
const isBuilt = (page: string) => existsSync(join(import.meta.dirname, '../src', pageFileOf(page)))

export const missingPages = pages.filter((page) => !isBuilt(page))

const listed = pages.filter(isBuilt).flatMap((page): readonly Tour[] => {
  const own = TOUR.filter(({ url }) => routeOf(url)?.path === page)
  return own.length ? own : [{ url: `/${page}`, as: '01' }]
})

const sheets: readonly Tour[] = WRITES.filter(
  ({ url, open }, index) => open && WRITES.findIndex((write) => write.url === url && write.open === open) === index,
)

/**
 * The addresses that `npm run tour` and the tests of all pages open: each page with the queries that `TOUR` lists, and
 * each sheet that an entry of `WRITES` opens. Sorted by account, so that the app rarely has to restart.
 */
export const addresses = [...listed, ...sheets].sort((a, b) => (a.as ?? '').localeCompare(b.as ?? ''))
