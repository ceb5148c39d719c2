import { expect, it } from 'vitest'
import { putFirstSheetFirst } from './first-sheet'

it('lets a page overrule the first style sheet', async () => {
  document.body.innerHTML = '<b class="both">提示</b><link rel="stylesheet" href="data:text/css,.both{order:1}">'
  document.head.insertAdjacentHTML('beforeend', '<style>.both{order:2}</style>')
  const order = () => getComputedStyle(document.querySelector('.both')!).order
  await expect.poll(order).toBe('1')
  putFirstSheetFirst()
  await expect.poll(order).toBe('2')
})
