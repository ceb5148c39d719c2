/*
 * Checks which field of an event supplies its title and its state, by type.
 */
import { expect, it } from 'vitest'
import { eventState, eventTitle } from './event-texts'

// Only a STATUS event uses its reference number as title, and a status without a label reads "—".
it.each([
  [{ type: 'STATUS', refNo: 'CD1', title: '质押登记', operator: '银行' }, 'CD1', '银行'],
  [{ type: 'STATUS', refNo: '', title: '质押登记' }, '质押登记', ''],
  [{ type: 'TRANSFER', refNo: 'GP1', title: '货权转让', status: 40, operator: '市场' }, '货权转让', '已成交'],
  [{ type: 'ENDORSE', title: '仓单背书', status: 0 }, '仓单背书', '待签'],
  [{ type: 'ENDORSE', title: '仓单背书', status: 7 }, '仓单背书', '—'],
])('shows the title and the status of %o', (event, title, state) => {
  expect([eventTitle(event), eventState(event)]).toEqual([title, state])
})
