/*
 * Checks that invoice titles are kept for each account, without duplicates and outside plain
 * storage. The signed-in account decides which list is read, so the tests switch accounts to see
 * what each one gets.
 */
import { beforeEach, expect, it } from 'vitest'
import { setStored } from '@/platform/storage'
import { connectDemo } from '../../../../tests/demo'
import { loadInvoiceTitles, storeInvoiceTitle } from './titles'

const titled = (buyerName: string, buyerBankAccount = '') => {
  return { buyerName, buyerTaxNo: '', buyerAddress: '', buyerPhone: '', buyerBank: '', buyerBankAccount }
}
const names = async () => (await loadInvoiceTitles()).map(({ buyerName }) => buyerName)

let demo: ReturnType<typeof connectDemo>
beforeEach(() => {
  demo = connectDemo('02')
})

it('offers the last eight titles of a user, each once and in its newest version', async () => {
  for (const name of ['1', '2', '3', '4', '5', '6', '7', '8', '9']) await storeInvoiceTitle(titled(name))
  await storeInvoiceTitle(titled('3', '6222020000000000001'))
  // Nine stored titles leave 9 to 2, as the limit of eight drops 1. Storing 3 again moves it to
  // the front and replaces its old entry, so nothing else is lost.
  expect(await names()).toEqual(['3', '9', '8', '7', '6', '5', '4', '2'])
  expect((await loadInvoiceTitles())[0]).toEqual(titled('3', '6222020000000000001'))
  expect(JSON.stringify(localStorage)).not.toContain('6222020000000000001')

  demo.signIn('01')
  expect(await names()).toEqual([])
})

it('moves titles from the plain storage of earlier versions, once', async () => {
  demo.signIn('03')
  setStored('invoice_titles', [titled('old', '6222020000000000001'), titled('older')])
  expect(await names()).toEqual(['old', 'older'])
  expect(JSON.stringify(localStorage)).not.toContain('6222020000000000001')

  demo.signIn('04')
  localStorage.setItem('invoice_titles', '{"buyer') // unreadable
  expect(await names()).toEqual([])
  // The plain copy is gone by now, so these titles come from the account's own store.
  demo.signIn('03')
  expect(await names()).toEqual(['old', 'older'])
})
