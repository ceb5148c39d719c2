import { expect, it } from 'vitest'
import { ROUTES } from '@/routes'
import { pageFiles } from './page-files'

it('lists every page that is built, and no part of a page', () => {
  const files = Object.keys(import.meta.glob('../pages*/**/*.vue'))
  const pages = new Set<string>(ROUTES.map(({ path }) => `../${path}.vue`))
  expect(Object.keys(pageFiles).sort()).toEqual(files.filter((file) => pages.has(file)).sort())
})
