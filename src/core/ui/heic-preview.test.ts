/*
 * Checks which addresses get the conversion query: the host must be the object store's, and the
 * path itself, not the query, must end in .heic or .heif.
 */
import { expect, it } from 'vitest'
import { heicPreviewUrl } from './heic-preview'

const CONVERSION = 'x-oss-process=image/resize,w_1600/format,jpg'

// Rows with a single entry expect their URL back unchanged, because `shown` defaults to it.
it.each([
  ['https://oss.example.com/a.HEIC', `https://oss.example.com/a.HEIC?${CONVERSION}`],
  [' https://OSS.example.com/a.heif?v=1 ', `https://OSS.example.com/a.heif?v=1&${CONVERSION}`],
  ['https://oss.example.com/a.heic?x-oss-process=image/format,jpg'],
  ['https://oss.example.com/a.jpg?from=b.heic'],
  ['https://elsewhere.example.com/a.heic'],
  ['/static/a.heic'],
  [null, ''],
])('finds the preview URL of %s', (url, shown = url ?? '') => {
  expect(heicPreviewUrl(url, 'https://oss.example.com/market')).toBe(shown)
})

it('changes nothing without an object store', () => {
  expect(heicPreviewUrl('/a.heic', '')).toBe('/a.heic')
})
