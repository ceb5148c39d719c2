/*
 * Checks which publish entries are offered after an answer to the bootstrap request, after the
 * separate request for routes, and after neither. The result and a running request are kept in the
 * module, so each test starts with a reset. Without a stored result everything is offered, whereas
 * an answer without routes stores an empty set and hides everything.
 */
import { beforeEach, expect, it } from 'vitest'
import { after, answering, connectDemo, offline, serverError } from '../../tests/demo'
import { visiblePublishEntries } from './publish-entries'
import { loadVisibleRoutes, resetVisibleRoutes, serverLoginState } from './visible-routes'

/**
 * `toEqual` compares positions too, so this is also the order of the entries.
 */
const ALL = ['purchase', 'purchaseBid', 'supply', 'supplyBid']
const BOOTSTRAP = 'app/home/bootstrap'

beforeEach(resetVisibleRoutes)

// Paths are trimmed and empty ones dropped. `loggedIn` is compared as text, so 0 becomes false,
// while a missing value stays null. Routes that are not a list count as no rows.
it.each([
  {
    answer: { loggedIn: true, routes: [{ routePath: ' /pages-trade/product/publish ' }, { routePath: '' }] },
    entries: ['supply'],
    loggedIn: true,
  },
  // auctions are only visible if the route has their query
  { answer: { routes: [{ routePath: '/pages-trade/auction/publish' }] }, entries: [], loggedIn: null },
  { answer: { loggedIn: false }, entries: [], loggedIn: false },
  { answer: { loggedIn: 0 }, entries: [], loggedIn: false },
  { answer: { loggedIn: true, routes: {} }, entries: [], loggedIn: true },
])('offers $entries for $answer', async ({ answer, entries, loggedIn }) => {
  connectDemo().once(BOOTSTRAP, answering(answer))
  await loadVisibleRoutes()
  expect(visiblePublishEntries()).toEqual(entries)
  expect(serverLoginState()).toBe(loggedIn)
})

it('fetches the routes separately if the bootstrap request fails, and offers everything if that fails too', async () => {
  const { once } = connectDemo()
  once(BOOTSTRAP, serverError)
  once('app/route/visible', offline)
  expect(visiblePublishEntries()).toEqual(ALL)
  expect(await loadVisibleRoutes()).toBeNull()
  expect(visiblePublishEntries()).toEqual(ALL)

  // The failure left `visible` at null and cleared `pending`, so the next load sends new requests
  // without `force`.
  once(BOOTSTRAP, serverError)
  once('app/route/visible', answering([{ routePath: '/pages-trade/purchase/publish' }]))
  await loadVisibleRoutes()
  expect(visiblePublishEntries()).toEqual(['purchase'])
})

it('ignores an answer that arrives after the end of its session', async () => {
  const { once } = connectDemo()
  // The reset makes the ticket of the running request invalid. Its caller still gets the set, but
  // nothing is stored.
  once(BOOTSTRAP, after(resetVisibleRoutes))
  once(BOOTSTRAP, answering({ loggedIn: true, routes: [{ routePath: '/pages-trade/product/publish' }] }))
  expect(await loadVisibleRoutes()).toEqual(new Set())
  expect(visiblePublishEntries()).toEqual(ALL)
  expect(serverLoginState()).toBeNull()

  await loadVisibleRoutes()
  expect(visiblePublishEntries()).toEqual(['supply'])
})
