/*
 * Runs each text through both URL checks, since a picture may come from places that can't be
 * opened as a page.
 */
import { expect, it } from 'vitest'
import { safeImageUrl, parseWebUrl } from './safe-urls'

// A path alone fails to parse, but against the base in safeImageUrl it becomes https. The URL
// parser drops line breaks, so the split "javascript:" is still recognised and refused.
it.each([
  { text: 'https://oss.example.com/a.png', page: true, picture: true },
  { text: 'HTTP://oss.example.com/a.png', page: true, picture: true },
  { text: '/static/home/nav/veg.png', page: false, picture: true },
  { text: 'data:image/png;base64,AAAA', page: false, picture: true },
  { text: 'blob:https://localhost/1f2e', page: false, picture: true },
  { text: 'java\nscript:alert(1)', page: false, picture: false },
  { text: 'file:///etc/hosts', page: false, picture: false },
  { text: 'https://', page: false, picture: false },
  { text: '', page: false, picture: false },
])('"$text" opens as a page: $page, shows as a picture: $picture', ({ text, page, picture }) => {
  expect(Boolean(parseWebUrl(text))).toBe(page)
  expect(safeImageUrl(text)).toBe(picture ? text : '')
})
