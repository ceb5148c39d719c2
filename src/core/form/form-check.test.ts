import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { useFormCheck } from './form-check'

vi.mock('@/platform/messages')

it('removes an error once its field is changed, or another field makes it valid', async () => {
  const form = reactive({ mode: 'limited', unit: '箱', quantity: '' })
  const { errors, check } = useFormCheck(form, {
    quantity: [
      { test: Boolean, msg: ({ unit }) => `请填写多少${unit}`, when: ({ mode }) => mode === 'limited' },
      { test: (quantity) => quantity !== '0', msg: '请填写大于 0 的数量' },
    ],
  })
  const shows = (quantity?: string) => vi.waitFor(() => expect(errors.value.quantity).toBe(quantity))

  expect(check()).toBe(false)
  await shows('请填写多少箱')
  form.unit = '袋'
  await shows('请填写多少袋')
  form.mode = 'unlimited'
  await shows()

  form.mode = 'limited'
  form.quantity = '0'
  await shows()
})
