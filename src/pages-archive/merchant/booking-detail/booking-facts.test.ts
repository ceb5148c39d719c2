/*
 * Checks the place row and the document card of a booking for goods that come in and goods that go
 * out, with the direction as a number and as a string.
 */
import { expect, it } from 'vitest'
import { papersOf, placeRows } from './booking-facts'

/**
 * An empty city leaves no space behind the province, and a destination without a province adds
 * nothing to the text.
 */
const dests = [
  { provinceName: '广东省', cityName: '广州市' },
  { provinceName: '广西壮族自治区', cityName: '' },
  { provinceName: null },
]

it.each([
  [{ booking: { originName: '海南崖州' }, dests }, ['产地', '海南崖州']],
  [{ booking: { originName: '-' } }, ['', '未填产地']],
  [{ booking: { direction: 2, originName: '海南崖州' }, dests }, ['销地', '广东省 广州市、广西壮族自治区']],
  [{ booking: { direction: '2' }, dests: null }, ['', '未填销地']],
])('shows the place of %j as %j', (answer, row) => {
  expect(placeRows(answer)).toEqual([row])
})

// A booking without a direction counts as coming in. An empty file name is replaced by the title
// of the card.
it('expects a letter of commitment only for goods that come in', () => {
  expect(papersOf({ booking: {} })).toEqual({ title: '承诺书', pictures: [], expected: true })
  expect(papersOf({ booking: { direction: '2' }, certs: [{ fileUrl: 'a.jpg', fileName: '' }] })).toEqual({
    title: '出场明细单',
    pictures: [{ url: 'a.jpg', name: '出场明细单' }],
    expected: false,
  })
})
