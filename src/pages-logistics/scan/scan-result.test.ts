/*
 * Checks which page an action opens, including the order in which a trace code is chosen, the URL
 * encoding, and '' for an action without a page.
 */
import { expect, it } from 'vitest'
import { actionPage } from './scan-result'

it.each([
  ['TRACE', { traceCode: 'SY 1', objectNo: 'A' }, '/pages-quality/trace?code=SY%201'],
  ['TRACE_QUERY', { objectNo: 'A' }, '/pages-quality/trace?code=A'],
  ['TRACE', {}, '/pages-quality/trace?code=P%2F1'],
  ['TASK_DETAIL', {}, '/pages-logistics/warehouse/home/index'],
  ['ARRIVAL', {}, '/pages-logistics/warehouse/appointment/index'],
  ['INBOUND_PRINT', {}, '/pages-logistics/warehouse/doc/index?type=inbound'],
  ['OUTBOUND', {}, '/pages-logistics/warehouse/doc/index?type=outbound'],
  ['STOCKTAKE', {}, ''],
])('%s of %j opens "%s"', (action, found, page) => {
  expect(actionPage(action, found, 'P/1')).toBe(page)
})
