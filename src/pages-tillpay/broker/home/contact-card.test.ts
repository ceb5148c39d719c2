/*
 * Checks which lines `contactCard` writes: the status beats the home data, an unknown company or
 * phone leaves out its line, and the name falls back to 经纪人.
 */
import { expect, it } from 'vitest'
import { contactCard } from './contact-card'

it.each([
  [
    { realName: '尹秀芹', merchantName: '青垄禾', phone: '13800000004' },
    { realName: '尹', merchantName: '禾' },
    ['FN:尹秀芹', 'ORG:青垄禾', 'TEL;TYPE=CELL:13800000004'],
  ],
  [null, { realName: '尹秀芹', merchantName: '青垄禾' }, ['FN:尹秀芹', 'ORG:青垄禾']],
  [{ realName: '尹秀芹', merchantName: '', phone: '' }, {}, ['FN:尹秀芹']],
  [null, {}, ['FN:经纪人']],
])('adds a line for each known fact about the broker: %o, %o', (status, home, lines) => {
  expect(contactCard(status, home).split('\n')).toEqual(['BEGIN:VCARD', 'VERSION:3.0', ...lines, 'END:VCARD'])
})
