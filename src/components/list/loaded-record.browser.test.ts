/*
 * Shows a record whose first request fails, and counts the requests when the user comes back to
 * the page twice. A frame made by hand stands for the page: it is provided to the component, and
 * its 'show' events are the visits.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, nextTick } from 'vue'
import { type LoadedRecord, usePageRecord, useRecord } from '@/core/data/use-record'
import { createFrame, pageFrameKey, emitPageEvent } from '@/platform/pages/frame'
import { button, expectText } from '../../../tests/screen'
import LoadedRecordView from './loaded-record.vue'

const fetchUnits = vi.fn<() => Promise<string | null>>()

function open(use: typeof useRecord) {
  const frame = createFrame('/pages/index/index')
  const Form = defineComponent(() => {
    const record: LoadedRecord<string> = use(fetchUnits)
    return () => h(LoadedRecordView<string>, { record }, { default: ({ value }: { value: string }) => h('p', value) })
  })
  render(Form, { global: { provide: { [pageFrameKey]: frame } } })
  // The first visit; `comeBack` sends the later ones.
  emitPageEvent(frame, 'show')
  return { comeBack: () => emitPageEvent(frame, 'show') }
}

it.each([
  { use: useRecord, failure: { errMsg: 'request:fail' }, requests: 2 },
  { use: usePageRecord, failure: { errMsg: 'request:fail' }, requests: 3 }, // usePageRecord refreshes on each return
  { use: useRecord, failure: { code: 500, msg: '商品已下架' }, requests: 1 },
])('retries on return, unless the request was refused: $failure, $requests', async ({ use, failure, requests }) => {
  // The mock is shared by the cases, so its calls and answers must be reset before they are
  // counted.
  fetchUnits.mockReset().mockRejectedValueOnce(failure).mockResolvedValue('斤')
  const { comeBack } = open(use)
  await expect.element(button('重试')).toBeVisible()
  comeBack()
  // A refusal with a code is not retried on return, so 斤 never appears in that case.
  if (requests > 1) await expectText('斤')
  // The record is loaded by now: useRecord stays at 2 requests, while usePageRecord makes a third.
  comeBack()
  await nextTick()
  expect(fetchUnits).toHaveBeenCalledTimes(requests)
})
