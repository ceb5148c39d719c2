import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import ProductCertPopup from './product-cert-popup.vue'

const DETAIL = 'app/trade/product/detail'

const shown = (text: string) => expect.element(page.getByText(text)).toBeVisible()

it('never shows the papers of other goods', async () => {
  const { once } = connectDemo()
  const late = lateAnswer()
  once(DETAIL, () => late.answer(answering({ certs: [{ certName: '土豆的检测报告' }] })))
  const { rerender } = await render(ProductCertPopup, { props: { show: true, product: { id: 2005 } } })
  await shown('加载中…')
  once(DETAIL, offline)
  await rerender({ product: { productId: 2001, id: 7 } })
  await page.getByRole('button', { name: '资质加载失败，点此重试' }).click()
  await shown('农残速测报告')
  late.arrive()
  await rerender({ product: { id: 2002, certs: [] } })
  await shown('该商品暂未上传资质')
  await rerender({ product: { productId: 2001 } })
  await shown('农残速测报告')
  await expect.element(page.getByText('土豆的检测报告')).not.toBeInTheDocument()
})
