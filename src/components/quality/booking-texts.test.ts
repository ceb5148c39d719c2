/*
 * Checks the texts for quantities and the grouping of certificates, with codes given both as
 * numbers and as strings.
 */
import { expect, it } from 'vitest'
import { bookedQtyText, certsByType } from './booking-texts'

// Unit code 9 is unknown and adds nothing. A quantity of 0 is shown, whereas a missing one becomes
// a dash.
it.each([
  [{ planQty: '12.50', planUnitCode: 4 }, '12.5吨'],
  [{ planQty: 0, planUnitCode: '2' }, '0斤'],
  [{ planQty: '若干', planUnitCode: '9' }, '若干'],
  [{ planQty: null, planUnitCode: '4' }, '—吨'],
  [{}, '—'],
])('formats the quantity of %o as %s', (goods, text) => {
  expect(bookedQtyText(goods)).toBe(text)
})

it('puts 质量承诺书 first, and leaves out certificates without a file', () => {
  const certs = [
    { certType: 1, fileUrl: 'a.jpg' },
    { certType: '3', fileUrl: '' },
    { certType: '2', fileUrl: 'b.jpg' },
    { certType: '1', fileUrl: 'c.jpg' },
  ]
  // Flattens each group to its label and files, so one comparison covers both orders.
  const found = certsByType(certs).map(({ label, certs }) => [label, ...certs.map(({ fileUrl }) => fileUrl)])
  expect(found).toEqual([
    ['质量承诺书', 'b.jpg'],
    ['合格证', 'a.jpg', 'c.jpg'],
  ])
})
