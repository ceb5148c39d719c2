/*
 * Checks where form drafts are kept and for how long: apart for each user, form and role, with
 * card numbers out of plain storage, and through expired sessions but not sign-outs. Restarts are
 * imitated by resetting the modules and importing the drafts module again, which also lets a test
 * swap the key store beneath it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { clearSession } from '@/core/session/clear-session'
import { setStored } from '@/platform/storage'
import { connectDemo, offline } from '../../tests/demo'
import { loadLocalDraft, removeLocalDraft, saveLocalDraft } from './tillpay-drafts'
import { useUserStore } from './user'

vi.mock('@/platform/messages')

const CARD = { cardNo: '6222020000000000001', bankName: '丰屿湾农商银行' }

/**
 * Can be called repeatedly within a test to change the user. Each call creates new stores, while
 * drafts saved before remain available.
 */
function signIn(account: string) {
  const demo = connectDemo(account)
  setActivePinia(createPinia())
  return { user: useUserStore(), ...demo }
}

it('keeps the drafts of users, forms and roles apart', async () => {
  signIn('03')
  await saveLocalDraft('bank', CARD, 'FARMER')
  await saveLocalDraft('role', { role: 'FARMER' })
  expect(await loadLocalDraft('bank', 'FARMER')).toEqual(CARD)
  expect(await loadLocalDraft('role')).toEqual({ role: 'FARMER' })
  expect(await loadLocalDraft('bank', 'BROKER')).toBeNull()
  expect(await loadLocalDraft('qualification', 'FARMER')).toBeNull()

  // The same form and role as before, so only the user differs.
  signIn('04')
  expect(await loadLocalDraft('bank', 'FARMER')).toBeNull()

  signIn('03')
  await removeLocalDraft('bank', 'FARMER')
  expect(await loadLocalDraft('bank', 'FARMER')).toBeNull()
})

it('never puts card numbers into plain storage', async () => {
  signIn('03')
  await saveLocalDraft('bank', CARD, 'FARMER')
  await saveLocalDraft('register', { idCard: '130609197001010011' })
  // Searches the whole of plain storage, so a number under an unexpected key would be found too.
  expect(JSON.stringify(localStorage)).not.toMatch(/6222020000000000001|130609197001010011/)
})

it('moves the card numbers that earlier versions left in plain storage', async () => {
  signIn('03')
  // These keys hold the user, the form and the role. They are written directly, without
  // `saveLocalDraft`, to put the number into plain storage.
  setStored('tpyDraft:103:bank:FARMER', CARD)
  setStored('tpyDraft:103:qualification:FARMER', { landArea: '12' })
  vi.resetModules() // restarts the app
  const drafts = await import('./tillpay-drafts')
  expect(await drafts.loadLocalDraft('bank', 'FARMER')).toEqual(CARD)
  expect(await drafts.loadLocalDraft('qualification', 'FARMER')).toEqual({ landArea: '12' })
  expect(JSON.stringify(localStorage)).not.toContain(CARD.cardNo)
})

it('forgets card numbers when the user signs out, but not when the session expires', async () => {
  const { user } = signIn('03')
  await saveLocalDraft('bank', CARD, 'FARMER')
  clearSession()
  user.clear()
  // Nobody is signed in now, so no draft is found. It is not deleted, as the next sign-in shows.
  expect(await loadLocalDraft('bank', 'FARMER')).toBeNull()

  const next = signIn('03')
  expect(await loadLocalDraft('bank', 'FARMER')).toEqual(CARD)
  // The sign-out request fails, and the card number must be forgotten nevertheless.
  next.once('app/auth/logout', offline)
  await next.user.logout()
  signIn('03')
  expect(await loadLocalDraft('bank', 'FARMER')).toBeNull()
})

it('leaves a form empty when storage is broken or full', async () => {
  signIn('03')
  // The stored value is a plain string instead of an object with form fields. "default" takes the
  // place of the role when none is given.
  localStorage.setItem('tpyDraft:103:role:default', 'no draft')
  expect(await loadLocalDraft('role')).toBeNull()
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError')
  })
  // Saving must resolve even though `setItem` throws, so that a form does not have to handle a
  // full storage.
  await expect(saveLocalDraft('role', { role: 'FARMER' })).resolves.toBeUndefined()
  full.mockRestore()
})

it('keeps drafts until the app is closed if the key store is broken', async () => {
  signIn('03')
  // `doMock` affects only later imports, so the modules are reset first and the drafts module is
  // then imported with the failing key store.
  vi.resetModules()
  const fail = () => Promise.reject(new Error('no key store'))
  vi.doMock('@/platform/secure-storage', () => ({ getSecret: fail, setSecret: fail, removeSecret: fail }))
  const drafts = await import('./tillpay-drafts')
  vi.doUnmock('@/platform/secure-storage')
  await drafts.saveLocalDraft('bank', CARD, 'FARMER')
  // Neither the key store nor plain storage holds the card, so it can only come from memory.
  expect(await drafts.loadLocalDraft('bank', 'FARMER')).toEqual(CARD)
  expect(JSON.stringify(localStorage)).not.toContain(CARD.cardNo)
  // `removeSecret` rejects here, but the copy in memory has to go all the same.
  await drafts.removeLocalDraft('bank', 'FARMER')
  expect(await drafts.loadLocalDraft('bank', 'FARMER')).toBeNull()
})
