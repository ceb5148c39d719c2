/*
 * Checks what a step's draft keeps between two visits of its page. Every `open` starts with an
 * empty form and fills it from storage, and closing stops the effect scope, as leaving the page
 * would.
 */
import { expect, it } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { useStepDraft } from './use-step-draft'

/** Opens the page of the step, as if for the first time. */
async function open() {
  const form = reactive({ cardNo: '', bankName: '' })
  const scope = effectScope()
  const draft = scope.run(() => useStepDraft('bank', () => form))!
  Object.assign(form, await draft.restore('FARMER'))
  return { form, draft, close: () => scope.stop() }
}

it('restores typed values until they are sent, and keeps card numbers out of plain storage', async () => {
  const first = await open()
  first.form.cardNo = '6210880012345678901'
  // The watcher stores changes on the next tick; closing sooner would lose the number.
  await nextTick()
  first.close()

  const second = await open()
  expect(second.form.cardNo).toBe('6210880012345678901')
  expect(JSON.stringify(localStorage)).not.toContain('6210')
  // With both fields empty, the draft is removed instead of saved.
  second.form.cardNo = ''
  await nextTick()
  expect((await open()).form.cardNo).toBe('')
  await second.draft.forget()
  // `forget` has stopped the watcher, so this later change must not bring the draft back.
  second.form.bankName = '丰屿湾农商银行'
  await nextTick()
  second.close()
  expect((await open()).form).toEqual({ cardNo: '', bankName: '' })
})
