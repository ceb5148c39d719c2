/*
 * Tests the counting of open purchases and tenders against the demo back end, with single answers
 * replaced by `once`. Covered are the sums, the sharing of requests and the fallback to earlier
 * counts.
 */
import { expect, it, vi } from 'vitest'
import { trackWrite } from '@/core/request/write-tracker'
import { removeStored, setStored } from '@/platform/storage'
import { answering, connectDemo, offline } from '../../../tests/demo'
import { countDemands } from './demand-counts'

vi.mock('@/platform/messages')

const PURCHASES = 'app/trade/purchase/count'
const TENDERS = 'app/trade/auction/starter/count'

// Missing parts count as 0, so `{}` replaces the previous 9 by 0. A null answer is no count at
// all, and the previous 8 stays.
it.each([
  {
    purchases: { pendingAudit: 1, publicizing: 2, partiallyDealt: 0 },
    tenders: { draft: 1, running: 2 },
    counts: [3, 3],
  },
  { purchases: {}, tenders: null, counts: [0, 8] },
])('adds up $purchases and $tenders to $counts', async ({ purchases, tenders, counts }) => {
  const { once } = connectDemo('02')
  once(PURCHASES, answering(purchases))
  once(TENDERS, answering(tenders))
  expect(Object.values(await countDemands({ purchases: 9, tenders: 8 }))).toEqual(counts)
})

it('sends one request for all widgets, and another one after a write or for a new session', async () => {
  const { once } = connectDemo('02')
  once(PURCHASES, answering({ publicizing: 5 }))
  once(PURCHASES, answering({ publicizing: 4 }))
  // Nothing is awaited until all four calls are made: calls share a request only while it is under
  // way and their token, company and write count agree.
  const first = [countDemands(), countDemands()]
  trackWrite(Promise.resolve())
  const second = countDemands()
  setStored('token', 'demo-101-100101-next')
  const next = countDemands()
  removeStored('token')
  const counts = await Promise.all([...first, second, next])
  expect(counts.map(({ purchases }) => purchases)).toEqual([5, 5, 4, 0])
})

it('keeps the previous counts without a connection', async () => {
  const { once } = connectDemo('02')
  once(PURCHASES, offline)
  once(TENDERS, offline)
  // `toEqual` treats the undefined `tenders` as absent.
  expect(await countDemands({ purchases: 4 })).toEqual({ purchases: 4 })
})
