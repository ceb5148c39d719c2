import { expect, it } from 'vitest'
import { evidenceOf, isPicture } from './evidence'

it.each([
  { joined: 'https://a.cn/1.PNG, https://a.cn/2.pdf', pictures: [true, false] },
  { joined: ' ,https://a.cn/1.jpeg,,', pictures: [true] },
  { joined: 'https://a.cn/png', pictures: [false] },
  { joined: '', pictures: [] },
  { joined: null, pictures: [] },
])('finds the pictures in "$joined"', ({ joined, pictures }) => {
  expect(evidenceOf(joined).map(isPicture)).toEqual(pictures)
})
