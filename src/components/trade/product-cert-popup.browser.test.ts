/*
 * Mounts the popup in a browser with a demo back end and swaps its product three times while
 * earlier requests may still be running.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, shallowRef } from 'vue'
import type { ProductCert } from '@/api/products'
import type { Id } from '@/core/format/id'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'
import ProductCertPopup from './product-cert-popup.vue'

const DETAIL = 'app/trade/product/detail'

it('never shows the certificates of other goods', async () => {
  const { once } = connectDemo()
  const late = lateAnswer()
  // This answer is held until `late.arrive()`. By then the popup has moved on to product 2001, so
  // 土豆的检测报告 must not appear, however late it comes.
  once(DETAIL, () => late.answer(answering({ certs: [{ certName: '土豆的检测报告' }] })))
  const product = shallowRef<{ productId?: Id; id?: Id; certs?: ProductCert[] }>({ id: 2005 })
  render(() => h(ProductCertPopup, { show: true, product: product.value }))
  await expectText('加载中…')
  once(DETAIL, offline)
  // The two ids differ on purpose: the report expected below is also the one that `productId` 2001
  // alone gives in the last step.
  product.value = { productId: 2001, id: 7 }
  await tap('资质加载失败，点此重试')
  await expectText(/农残速测报告/)
  late.arrive()
  product.value = { id: 2002, certs: [] }
  await expectText('该商品暂未上传资质')
  product.value = { productId: 2001 }
  await expectText(/农残速测报告/)
  await expect.element(page.getByText('土豆的检测报告')).not.toBeInTheDocument()
})
