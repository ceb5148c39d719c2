/*
 * Runs a line rule through the form check and back: `lineRule` reduces all lines to one message,
 * and `useLineErrors` finds the line and field that this message belongs to.
 */
import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { useFormCheck } from './form-check'
import { lineRule, useLineErrors } from './line-errors'

vi.mock('@/platform/messages')

it('shows the first error of the lines at its field until the lines are changed', async () => {
  const form = reactive({ lines: [{ name: '梨', quantity: '3' }, { name: '蒜', quantity: '' }, { name: '', quantity: '' }] }) // prettier-ignore
  const lineError = ({ name, quantity }: (typeof form.lines)[number]) =>
    name ? !quantity && (['quantity', `「${name}」的数量需大于 0`] as const) : (['name', '请选择品类'] as const)
  const { errors, check } = useFormCheck(form, { lines: [lineRule(lineError)] })
  const errorAt = useLineErrors(form, errors, lineError)
  const shown = () => form.lines.map((_, index) => [errorAt(index, 'name'), errorAt(index, 'quantity')].join(''))

  expect(check()).toBe(false)
  await nextTick()
  expect(shown()).toEqual(['', '「蒜」的数量需大于 0', ''])
  // The nameless third line is now the first invalid one. Its message is not the one that the
  // check reported, so no field shows it.
  form.lines[1]!.quantity = '5'
  expect(shown()).toEqual(['', '', ''])
  form.lines.pop()
  expect(check()).toBe(true)
})
