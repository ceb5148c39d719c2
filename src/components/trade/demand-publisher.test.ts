/*
 * Checks which name and contact stand for the publisher of a demand as fewer details are known.
 */
import { expect, it } from 'vitest'
import { publisherOf } from './demand-publisher'

// The short company name wins over the full one. The personal flag wins over a company: the third
// demand shows 个人, not 禾汀鲜配.
it.each([
  {
    demand: {
      publisherCompany: '保定市禾汀鲜配有限公司',
      publisherCompanyShortName: '禾汀鲜配',
      publisherName: '林晓禾',
    },
    name: '禾汀鲜配',
    contact: '林晓禾',
  },
  { demand: { publisherName: '林晓禾' }, name: '林晓禾', contact: '' },
  { demand: { publisherPersonal: true, publisherCompany: '禾汀鲜配' }, name: '个人', contact: '' },
  { demand: {}, name: '采购方', contact: '' },
])('names the publisher of $demand: "$name", "$contact"', ({ demand, name, contact }) => {
  expect(publisherOf(demand, '采购方')).toEqual({ name, contact })
})
