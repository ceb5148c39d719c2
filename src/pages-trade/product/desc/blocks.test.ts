/*
 * Sends descriptions through reading and writing back in one go, so each case covers both
 * directions.
 */
import { expect, it } from 'vitest'
import { blocksFrom, editedBlocks } from './blocks'

const text = { type: 'text', text: '产地直发' }
const image = { type: 'image', fileList: [{ url: 'a.png' }] }

// Entries that are no objects and pictures without a file are dropped. JSON that is no array is
// read as HTML.
it.each([
  { given: JSON.stringify([text, image]), blocks: [text, image] },
  { given: JSON.stringify([null, 5, { type: 'image' }, text]), blocks: [text] },
  { given: '<p>产地直发</p><img src="a.png">', blocks: [text, image] },
  { given: '{}', blocks: [{ type: 'text', text: '{}' }] },
  { given: undefined, blocks: [] },
])('reads the blocks of $given', ({ given, blocks }) => {
  expect(blocksFrom(editedBlocks(given))).toEqual(blocks)
})
