import { beforeEach, expect, it } from 'vitest'
import { setStored } from '@/platform/storage'
import { invoiceTitles, keepInvoiceTitle } from './titles'

const titled = (buyerName: string, buyerPhone = '') => {
  return { buyerName, buyerTaxNo: '', buyerAddress: '', buyerPhone, buyerBank: '', buyerBankAccount: '' }
}
const namesFor = (user: string) => invoiceTitles(user).map(({ buyerName }) => buyerName)

beforeEach(() => localStorage.clear())

it('offers a user the eight titles that he has used last, each once and as he has used it last', () => {
  for (const name of ['1', '2', '3', '4', '5', '6', '7', '8', '9']) keepInvoiceTitle('a', titled(name))
  keepInvoiceTitle('a', titled('3', '13800000002'))
  expect(namesFor('a')).toEqual(['3', '9', '8', '7', '6', '5', '4', '2'])
  expect(invoiceTitles('a')[0]).toEqual(titled('3', '13800000002'))
})

it('shows nobody the titles of another user, and everybody those that name no user', () => {
  setStored('invoice_titles', [titled('old'), titled('mine', 'old')])
  keepInvoiceTitle('a', titled('mine', 'new'))
  keepInvoiceTitle('b', titled('his'))
  expect(namesFor('a')).toEqual(['mine', 'old'])
  expect(invoiceTitles('a')[0]!.buyerPhone).toBe('new')
  expect(namesFor('b')).toEqual(['his', 'old', 'mine'])
  expect(invoiceTitles('b').at(-1)!.buyerPhone).toBe('old')
})

it('takes a list that cannot be read for an empty one', () => {
  localStorage.setItem('invoice_titles', '{"buyer')
  expect(namesFor('a')).toEqual([])
  keepInvoiceTitle('a', titled('new'))
  expect(namesFor('a')).toEqual(['new'])
})
