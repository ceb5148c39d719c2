import { expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { connectDemo } from '../../tests/demo'
import { useRemoteToggle } from './use-remote-toggle'

vi.mock('@/core/ui/feedback', () => ({ toastOk: vi.fn() }))

it('shows the state of a record that was loaded again, even if it is the same as before the tap', async () => {
  connectDemo('02')
  const row = shallowRef({ favorited: false })
  const star = useRemoteToggle({
    record: () => row.value,
    state: () => row.value.favorited,
    tip: '',
    send: async (on) => on,
    messages: ['', ''],
  })
  await star.toggle()
  expect(star.on).toBe(true)
  row.value = { favorited: false } // removed on another page
  await nextTick()
  expect(star.on).toBe(false)
})
