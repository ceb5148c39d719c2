/*
 * Compares both sides as sorted lists, so a missing or extra entry on either fails.
 */
import { expect, it } from 'vitest'
import { pageFileOf, ROUTES } from '@/routes'
import { pageFiles } from './page-files'

it('has a file for every route, and a route for every file', () => {
  expect(Object.keys(pageFiles).sort()).toEqual(ROUTES.map(({ path }) => `../${pageFileOf(path)}`).sort())
})
