/*
 * Runs the address functions against a demo back end, so the requests behind `defaultAddressFor`
 * and `addressRemove` are exercised together with their fallbacks. Tests that send requests call
 * `connectDemo` first, and `once` replaces the answer for a path where a test needs a failure or
 * special data. `formatAddressLine` needs no connection, so its cases are a plain table.
 */
import { describe, expect, it, vi } from 'vitest'
import { createErrand } from '@/core/request/errand'
import { answering, connectDemo, offline, serverError } from '../../tests/demo'
import { addressRemove, defaultAddressFor, formatAddressLine, type NewAddress } from './addresses'

vi.mock('@/platform/messages')

const LIST = 'app/shop/address/list'
const DEFAULT = 'app/shop/address/default'

describe('the default address', () => {
  it('comes from the back end', async () => {
    connectDemo('01')
    expect(await defaultAddressFor(2)).toMatchObject({ addressId: 1103 })
  })

  it.each([
    { instead: 'the back end names none', answer: answering(null) },
    { instead: 'the back end fails', answer: serverError },
  ])('is taken from the list when $instead', async ({ answer }) => {
    const { once } = connectDemo('01')
    once(DEFAULT, answer)
    // Only the third entry counts as default: a missing `isDefault` becomes NaN and 0 stays 0,
    // while the text '1' is converted to 1.
    once(
      LIST,
      answering({ list: [{ addressId: 1 }, { addressId: 2, isDefault: 0 }, { addressId: 3, isDefault: '1' }] }),
    )
    expect(await defaultAddressFor(1)).toMatchObject({ addressId: 3 })
  })

  it('is null without an answer, and for an unknown usage', async () => {
    const { once } = connectDemo('01')
    once(DEFAULT, offline)
    once(LIST, offline)
    expect(await defaultAddressFor(1)).toBeNull()
    // An unknown usage returns before any request. Otherwise `addressesFor` would search the whole
    // address book and could find a default for another usage.
    expect(await defaultAddressFor(3)).toBeNull()
  })
})

it('deletes several addresses at once', async () => {
  connectDemo('01')
  // The ids are joined into one path segment, "1101,1103", so a single request deletes both.
  await addressRemove([1101, 1103], createErrand())
  expect([await defaultAddressFor(1), await defaultAddressFor(2)]).toEqual([null, null])
})

const PLACE = { regionText: '河北省保定市徐水区', detailAddr: ' 北屿村 ', locationText: 'B12' }

it.each<{ address: Omit<NewAddress, 'addrUsage'> | null; withContact?: boolean; line: string }>([
  { address: { ...PLACE, addrType: 1 }, line: '河北省保定市徐水区 北屿村 B12' },
  { address: { ...PLACE, addrType: 3 }, line: '河北省保定市徐水区 B12 北屿村' },
  { address: { addrType: 1, detailAddr: 'B12', locationText: 'B12 ' }, line: 'B12' },
  { address: { detailAddr: '北屿村', contactPhone: '13800000001' }, withContact: true, line: '北屿村（13800000001）' },
  { address: { contactName: '张三', contactPhone: '13800000001' }, withContact: true, line: '（张三 13800000001）' },
  { address: { detailAddr: '北屿村' }, withContact: true, line: '北屿村' },
  { address: null, line: '' },
])('formats an address as $line', ({ address, withContact, line }) => {
  // `addrUsage` is filled in only for the type. A null address has to stay null to reach the early
  // return.
  expect(formatAddressLine(address && { addrUsage: 1, ...address }, withContact)).toBe(line)
})
