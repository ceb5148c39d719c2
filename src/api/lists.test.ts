import { expect, it, vi } from 'vitest'
import { answering, connectDemo } from '../../tests/demo'
import { getList, getPage } from './lists'

vi.mock('@/platform/messages')

const PATH = 'app/shop/list'

it.each([
  { answer: [1, 2], page: { rows: [1, 2], total: 2 } },
  { answer: { list: [1, 2], total: '9' }, page: { rows: [1, 2], total: 9 } },
  {
    answer: { rows: [1], total: null, hasMore: true, pendingCount: 3 },
    page: { rows: [1], hasMore: true, pendingCount: 3 },
  },
  { answer: { data: [1] }, page: { rows: [1] } },
  { answer: [1, null, 2], page: { rows: [1, 2] } },
  { answer: { data: { rows: [1] } }, page: { rows: [1] } },
  { answer: { list: null }, page: { rows: [] } },
  { answer: null, page: { rows: [], total: 0 } },
])('finds the rows in $answer', async ({ answer, page }) => {
  const { once } = connectDemo('01')
  once(PATH, answering(answer))
  once(PATH, answering(answer))
  expect(await getPage(PATH, {})).toMatchObject(page)
  expect(await getList(PATH)).toEqual(page.rows)
})
