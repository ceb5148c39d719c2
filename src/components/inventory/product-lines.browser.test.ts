/*
 * Renders the lines of a form with the demo products and picks products by tapping. The component
 * gets its products, its blank line and the extra fields from the caller, and writes to
 * `form.lines`, which the tests read. Without `replaces`, a product chosen from a filled line is
 * added as a new line; with it, the product of that line changes.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h, reactive } from 'vue'
import { type InventoryProduct, listInventoryProducts } from '@/api/inventory'
import { usePagedList } from '@/core/data/use-paged-list'
import { connectDemo } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import ProductLines from './product-lines.vue'
import { NO_PRODUCT } from './products'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const newLine = () => ({ ...NO_PRODUCT, qty: '', stock: 0 })
type Line = ReturnType<typeof newLine>

function show(options: { replaces?: boolean } = {}) {
  connectDemo('06')
  // The only line has a quantity but no product yet, so the tests can see whether the 5 survives
  // the choice of a product.
  const form = reactive({ lines: [{ ...newLine(), qty: '5' }] })
  render(
    defineComponent(() => {
      const products = usePagedList(() => listInventoryProducts())
      return () =>
        h(ProductLines<Line>, {
          title: '明细',
          products,
          blank: newLine,
          // `stock` starts at 0 in a new line, so a higher number later proves that `take` was
          // applied to the chosen product.
          take: ({ currentQty }: InventoryProduct) => ({ stock: Number(currentQty) }),
          modelValue: form.lines,
          ...options,
        })
    }),
  )
  return form
}

const named = ({ lines }: { lines: Line[] }) => lines.map(({ productName, qty }) => productName + qty)

it('adds a line for each chosen product, and offers no product twice', async () => {
  const form = show()
  await tap('选择商品')
  await expect.element(button(/砂糖橘/)).toBeVisible()
  await page.getByRole('textbox').fill('苹果')
  await tap(/红富士苹果/)
  expect(form.lines).toMatchObject([{ productName: '红富士苹果', unit: '斤', qty: '5' }])
  expect(form.lines[0]!.stock).toBeGreaterThan(0)

  await tap('红富士苹果（斤）')
  await expect.element(button(/砂糖橘/)).toBeVisible()
  await page.getByRole('textbox').fill('苹果')
  // 苹果 does match a product, but one that already has a line. This needs another message than 榴莲,
  // which matches nothing.
  await expectText('这些商品都已经加过了，同一商品只能录一行')
  await page.getByRole('textbox').fill('榴莲')
  await expectText('没有匹配的商品，先去「商品管理」添加')
  await page.getByRole('textbox').fill('')
  await tap(/皇冠梨/)
  // The first product fills the line that had none and keeps its 5. The second gets a blank line,
  // whose empty quantity adds nothing to the name.
  expect(named(form)).toEqual(['红富士苹果5', '皇冠梨'])
})

it('changes the product of a line with `replaces`', async () => {
  const form = show({ replaces: true })
  await tap('选择商品')
  await tap(/红富士苹果/)
  await tap('红富士苹果（斤）')
  await tap(/皇冠梨/)
  expect(named(form)).toEqual(['皇冠梨5'])
})
