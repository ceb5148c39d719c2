/*
 * Checks that stored HTML is split into text and image blocks in their original order, and that
 * typed text survives escaping and reading back.
 */
import { expect, it } from 'vitest'
import { escapeHtml } from '@/core/format/text'
import { descriptionToBlocks, htmlToText } from './description'

const text = (text: string) => ({ type: 'text', text })
const image = (url: string) => ({ type: 'image', fileList: [{ url }] })

// In the `data-src` row the last source wins over "wait.gif", and its "&amp;" is decoded. An empty
// `src`, or the word "src" inside `alt`, gives no image block.
it.each([
  {
    html: '<p>Hello</p><p></p><IMG class="x" src="a.png"><p>World</p>',
    blocks: [text('Hello'), image('a.png'), text('World')],
  },
  { html: '<p><img src="a.png">中间<img src=\'b.png\'/></p>', blocks: [image('a.png'), text('中间'), image('b.png')] },
  { html: '<img src="wait.gif" data-src="a.png?x=1&amp;y=2">', blocks: [image('a.png?x=1&y=2')] },
  { html: '<img src=""><img alt="src">', blocks: [] },
  { html: ' \n ', blocks: [] },
  { html: null, blocks: [] },
])('splits $html into blocks', ({ html, blocks }) => {
  expect(descriptionToBlocks(html)).toEqual(blocks)
})

it('ends lines where blocks end', () => {
  expect(htmlToText('a<br />b</div>c<td>d</td>')).toBe('a\nb\ncd')
})

it('keeps a text unchanged when it is saved and loaded', () => {
  // Contains text that looks like entities, so decoding it twice would change it.
  const typed = '5 < 6 & "7" > &lt; &amp;lt;'
  expect(descriptionToBlocks(`<p>${escapeHtml(typed)}</p>`)).toEqual([text(typed)])
})
