import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, reactive } from 'vue'
import { type InventoryProduct, listInventoryProducts } from '@/api/inventory'
import { usePagedList } from '@/core/data/use-paged-list'
import { connectDemo } from '../../../tests/demo'
import ProductLines from './product-lines.vue'
import { NO_PRODUCT } from './products'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const newLine = () => ({ ...NO_PRODUCT, qty: '', stock: 0 })
type Line = ReturnType<typeof newLine>

function show(options: { replaces?: boolean } = {}) {
  connectDemo('06')
  const form = reactive({ lines: [{ ...newLine(), qty: '5' }] })
  render(
    defineComponent(() => {
      const products = usePagedList(() => listInventoryProducts())
      return () =>
        h(ProductLines<Line>, {
          title: '明细',
          products,
          blank: newLine,
          take: ({ currentQty }: InventoryProduct) => ({ stock: Number(currentQty) }),
          modelValue: form.lines,
          ...options,
        })
    }),
  )
  return form
}

const button = (name: string | RegExp) => page.getByRole('button', { name })
const named = ({ lines }: { lines: Line[] }) => lines.map(({ productName, qty }) => productName + qty)

it('adds a line for each chosen product, and offers no product twice', async () => {
  const form = show()
  await button('选择商品').click()
  await expect.element(button(/砂糖橘/)).toBeVisible()
  await page.getByRole('textbox').fill('苹果')
  await button(/红富士苹果/).click()
  expect(form.lines).toMatchObject([{ productName: '红富士苹果', unit: '斤', qty: '5' }])
  expect(form.lines[0]!.stock).toBeGreaterThan(0)

  await button('红富士苹果（斤）').click()
  await expect.element(button(/砂糖橘/)).toBeVisible()
  await page.getByRole('textbox').fill('苹果')
  await expect.element(page.getByText('这些商品都已经加过了，同一商品只能录一行')).toBeVisible()
  await page.getByRole('textbox').fill('榴莲')
  await expect.element(page.getByText('没有匹配的商品，先去「商品管理」添加')).toBeVisible()
  await page.getByRole('textbox').fill('')
  await button(/皇冠梨/).click()
  expect(named(form)).toEqual(['红富士苹果5', '皇冠梨'])
})

it('changes the product of a line with `replaces`', async () => {
  const form = show({ replaces: true })
  await button('选择商品').click()
  await button(/红富士苹果/).click()
  await button('红富士苹果（斤）').click()
  await button(/皇冠梨/).click()
  expect(named(form)).toEqual(['皇冠梨5'])
})
