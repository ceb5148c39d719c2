/*
 * Tests the editor of extra charges against the demo back end, together with `feesToSend`, which
 * prepares its rows for sending. `show` renders the editor on the shared `rows`, which take up
 * each change it reports. Failures are set up with `demo.once` just before the request they should
 * hit.
 */
import { beforeEach, expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import type { FeeRow } from '@/api/catalogue'
import { connectDemo, offline, serverError } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import FeeEditor from './fee-editor.vue'
import { feesToSend } from './fee-editor/fees'

const ITEMS = 'app/trade/fee-item/list'
const RESOLVE = 'app/trade/fee-item/resolve'

const rows = ref<FeeRow[]>([])

function show(fees: FeeRow[] = []) {
  rows.value = fees
  render(() =>
    h(FeeEditor, {
      label: '运费 / 杂费（选填）',
      hint: '选填，可不填',
      modelValue: rows.value,
      'onUpdate:modelValue': (value: FeeRow[]) => (rows.value = value),
    }),
  )
}

let demo: ReturnType<typeof connectDemo>
beforeEach(() => {
  demo = connectDemo('02')
})

// Plain floating-point addition of 0.1 and 0.2 gives 0.30000000000000004.
it('adds up the charges to the cent, and offers each one once', async () => {
  show([{ feeItemId: 'LOADING', feeName: '装卸费', amount: 0.1 }])
  await tap(/添加项目/)
  await expectText(/高速费/)
  expect(button(/装卸费 平台标准/).elements()).toEqual([])
  await tap('运费 平台标准')
  await page.getByRole('textbox', { name: '运费' }).fill('0.2')
  await expectText('合计 ￥0.30')
  await tap('删除装卸费')
  // The amount is still the text that was typed; `feesToSend` turns it into a number later.
  expect(rows.value).toEqual([{ feeItemId: 'FREIGHT', feeName: '运费', amount: '0.2' }])
})

it('creates a custom charge, and says why if that fails', async () => {
  show()
  // Only the first loading of the items fails, so a tap on the error message brings the list.
  demo.once(ITEMS, offline)
  await tap(/添加项目/)
  await tap(/项目加载失败/)
  await expectText('过磅费')
  await tap(/自己添加/)
  await tap('确 定')
  await expectText('请输入项目名称')

  const name = page.getByRole('textbox', { name: '项目名称' })
  // The spaces around the name must be gone from the new row.
  await name.fill(' 冰瓶费 ')
  demo.once(RESOLVE, serverError)
  await tap('确 定')
  await expectText('创建失败，请重试')
  await tap('确 定')
  // The second attempt succeeds with the name still in the box. The new charge starts without an
  // amount.
  await expect.poll(() => rows.value).toMatchObject([{ feeName: '冰瓶费', amount: '' }])
})

// A freight that came as a single amount has a name but no id, so the name alone must rule out the
// offer.
it('offers no charge a second time, even if the first one has no id', async () => {
  show([{ feeItemId: null, feeName: '运费', amount: 30 }])
  await tap(/添加项目/)
  await expectText(/高速费/)
  expect(button('运费 平台标准').elements()).toEqual([])
})

it('finds the id of a charge by its name', async () => {
  const fees = [
    { feeItemId: null, feeName: '运费', amount: '30.005' },
    { feeItemId: null, feeName: null, amount: '5' },
  ]
  // The missing id is looked up by name, and 30.005 is rounded up to whole cents. The charge with
  // neither id nor name is dropped.
  expect(await feesToSend(fees)).toEqual([{ feeItemId: 'FREIGHT', feeName: '运费', amount: 30.01 }])
})
