/*
 * Checks that `emit` keeps going when a listener throws, and when one removes itself during the
 * call.
 */
import { expect, it, vi } from 'vitest'
import { emit, off, on } from './events'

it('calls the listeners at once and in order, even after one that throws, until they are removed', () => {
  const calls: string[] = []
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const first = () => {
    calls.push('first')
    // Changes the set while `emit` is running. The second listener is still reached because `emit`
    // loops over a copy.
    off('fyw:auth:change', first)
    throw new Error('broken')
  }
  const second = ({ isLogin }: { isLogin: boolean }) => void calls.push(`second ${isLogin}`)
  on('fyw:auth:change', first)
  on('fyw:auth:change', second)

  emit('fyw:auth:change', { isLogin: true })
  expect(calls).toEqual(['first', 'second true'])
  emit('fyw:auth:change', { isLogin: false })
  expect(calls).toEqual(['first', 'second true', 'second false'])
  warn.mockRestore()
})
