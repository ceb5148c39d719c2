import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { ROUTES, routeOf } from '@/routes'
import { type Tour, TOUR } from '../demo-backend/app'

const pages = ROUTES.map(({ path }) => path)
const isBuilt = (page: string) => existsSync(join(import.meta.dirname, '../src', `${page}.vue`))

export const missingPages = pages.filter((page) => !isBuilt(page))

/** All there is to see: each page at the addresses that the sample market lists, or else as it comes. */
export const addresses = pages.filter(isBuilt).flatMap((page): readonly Tour[] => {
  const listed = TOUR.filter(({ url }) => routeOf(url)?.path === page)
  return listed.length ? listed : [{ url: `/${page}`, as: '01' }]
})
