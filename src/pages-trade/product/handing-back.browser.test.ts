/*
 * Checks that the pages for a certificate, a description and a product hand their result back to
 * the publish form. A minimal form registers one spy for the three kinds of result. The tests push
 * a page over it, edit and save, then expect to see the form again and the spy to have been called
 * once with the whole result.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { push, relaunch } from '@/platform/pages'
import { onPageResult } from '@/utils/page-result'
import { buildPageUrl } from '@/utils/router'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { button, expectText, field, tap } from '../../../tests/screen'
import CertPage from './cert.page.vue'
import DescPage from './desc.page.vue'
import SelectPage from './select.page.vue'

const onResult = vi.fn()
/**
 * The handlers are registered in setup, so they do not exist until PublishPage renders the form.
 * The last test relies on this.
 */
const PublishForm = defineComponent(() => {
  onPageResult('certificate', onResult)
  onPageResult('description', onResult)
  onPageResult('product', onResult)
  return () => '发布商品'
})
/** false while the page is still loading the data for its form. */
const isLoaded = ref(true)
const PublishPage = defineComponent(() => () => isLoaded.value && h(PublishForm))

const { signIn } = startApp({
  'pages-trade/product/publish': PublishPage,
  'pages-trade/product/cert': CertPage,
  'pages-trade/product/desc': DescPage,
  'pages-trade/product/select': SelectPage,
})

beforeEach(async () => {
  // The spy is shared by all tests here. Without this, toHaveBeenCalledOnce would count calls from
  // earlier ones.
  onResult.mockClear()
  signIn(connectDemo(), '01')
  await relaunch('/pages-trade/product/publish')
})

/**
 * Waits for the form before it looks at the spy, and rules out a result that is handed over twice.
 */
async function expectReturned() {
  await expectText('发布商品')
  expect(onResult).toHaveBeenCalledOnce()
}

it('returns an edited certificate to the publish form', async () => {
  const picture = { ossId: 7, url: '/places/paper.svg', name: '报告' }
  const row = { certType: '2', certName: '农残速测', certNo: 'A1', issuer: '', validStart: '', validEnd: '' }
  // `sort` is not a field of CertRow, yet it must come back unchanged, like the index.
  const cert = { ...row, fileList: [picture], sort: 3 }
  await push(buildPageUrl('/pages-trade/product/cert', { index: 2, row: JSON.stringify(cert) }))
  await field('证书编号').fill('A2')
  await tap('保存')
  await expectReturned()
  expect(onResult).toHaveBeenCalledWith({ index: 2, row: { ...cert, certNo: 'A2' } })
})

it('requires a picture for a new certificate', async () => {
  await push('/pages-trade/product/cert')
  await tap('保存')
  // The alert is about the picture, as a new certificate already has a type and a name.
  await expect.element(page.getByRole('alert')).toHaveTextContent('请上传材料图片')
  expect(onResult).not.toHaveBeenCalled()
})

it('returns a reordered description to the publish form, without its empty blocks', async () => {
  const blocks = JSON.stringify([
    { type: 'text', text: '产地直发' },
    { type: 'image', fileList: [{ url: '/places/field.svg' }] },
  ])
  await push(buildPageUrl('/pages-trade/product/desc', { blocks }))
  // Moves the text below the picture. The two blocks added next stay empty, so they must be
  // missing from the result.
  await tap(button('下移').first())
  await tap('加一段文字')
  await tap('加一张图')
  await tap('保存')
  await expectReturned()
  expect(onResult).toHaveBeenCalledWith({
    blocks: [
      { type: 'image', fileList: [{ url: '/places/field.svg' }] },
      { type: 'text', text: '产地直发' },
    ],
  })
})

it('returns a product of the current company, found by its name', async () => {
  await push('/pages-trade/product/select')
  await expectText('共 8 个商品') // the seller's other company has 5 more
  await page.getByPlaceholder('搜索商品名称').fill('胡萝卜')
  // Waits for the search to take effect before a product is tapped.
  await expectText('共 1 个商品')
  await tap(/胡萝卜.*选择/)
  await expectReturned()
  expect(onResult).toHaveBeenCalledWith(
    expect.objectContaining({ tenantCode: '100101', unitName: '斤', startPrice: 1.12 }),
  )
})

it('returns a product to a form that has loaded while its page was covered', async () => {
  // The page opens without its form, so nobody listens for a product when the select page covers
  // it.
  isLoaded.value = false
  await relaunch('/pages-trade/product/publish')
  await push('/pages-trade/product/select?tenantCode=100101')
  // The form appears beneath the open page and registers its handlers before the product is
  // chosen. The result must reach these late handlers.
  isLoaded.value = true
  await tap(button(/选择/).first())
  await expectReturned()
})
