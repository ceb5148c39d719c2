import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { ROUTES, routeOf } from '@/routes'
import { type Tour, TOUR } from '../demo-backend/app'

const isBuilt = (path: string) => existsSync(join(import.meta.dirname, '../src', `${path}.vue`))

const builtPages = ROUTES.map(({ path }) => path).filter(isBuilt)
export const missingPages = ROUTES.map(({ path }) => path).filter((path) => !isBuilt(path))

const listed = TOUR.filter(({ url }) => isBuilt(routeOf(url)!.path))
const listedPages = new Set(listed.map(({ url }) => routeOf(url)!.path))

/** All there is to see: the addresses that the sample back end lists, and the other pages as they come. */
export const addresses: readonly Tour[] = [
  ...listed,
  ...builtPages.filter((path) => !listedPages.has(path)).map((path): Tour => ({ url: `/${path}`, as: '01' })),
]
