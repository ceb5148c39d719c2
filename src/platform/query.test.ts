/*
 * Checks `readQuery` with missing, empty, encoded and malformed queries.
 */
import { expect, it } from 'vitest'
import { readQuery } from './query'

// `x%252By` must become `x%2By`: decoding twice would give `x+y`. `100%` can't be decoded and
// stays.
it.each([
  { address: '/pages/index/index', query: {} },
  { address: '?', query: {} },
  { address: '/a?id=5&name=%E5%BC%A0+1', query: { id: '5', name: '张+1' } },
  { address: '/a?url=https%3A%2F%2Fb.cn%2F%3Fsign%3Dx%252By', query: { url: 'https://b.cn/?sign=x%2By' } },
  { address: '/a?token=ab==&empty=&flag', query: { token: 'ab==', empty: '', flag: '' } },
  { address: '/a?rate=100%', query: { rate: '100%' } },
])('reads the query of $address', ({ address, query }) => {
  expect(readQuery(address)).toEqual(query)
})
