import { expect, it, vi } from 'vitest'
import { actionSheet } from '@/platform/action-sheet'
import { createAttempts } from './attempts'
import { beginWrite } from './errand'

vi.mock('@/platform/action-sheet')
vi.mock('@/platform/pages')

it.each([
  { after: 'a lost answer', failure: { errMsg: 'request:fail' }, words: { residue: '0.05' }, isSame: false },
  { after: 'a lost answer', failure: { errMsg: 'request:fail' }, words: { residue: '0.5' }, isSame: true },
  { after: 'a refusal', failure: { code: 0 }, words: { residue: '0.05' }, isSame: true },
])('after $after, an edit to $words keeps the id of the former one: $isSame', async ({ failure, words, isSame }) => {
  const { errandFor, send } = createAttempts({ isEdit: true })
  const former = { residue: '0.5' }
  const errand = (await errandFor(former))!
  await send(errand, former, () => Promise.reject(failure)).catch(() => {})
  expect((await errandFor(words))!.id === errand.id).toBe(isSame)
})

it('asks before other words, too, when the first of two writes was done', async () => {
  const { errandFor, send } = createAttempts({})
  const errand = (await errandFor({ weight: '210' }))!
  const deliver = async () => {
    beginWrite(errand, 'POST order', {}).succeed({ id: 1 })
    throw { code: 401 }
  }
  await send(errand, { weight: '210' }, deliver).catch(() => {})
  expect(await errandFor({ weight: '210' })).toBe(errand)
  await errandFor({ weight: '240' })
  expect(actionSheet).toHaveBeenCalledOnce()
})
