import { expect, it, vi } from 'vitest'
import { addCartItem } from '@/api/cart'
import { getPage } from '@/api/lists'
import {
  createProduct,
  deleteProduct,
  fetchMyProductDetail,
  fetchProductDetail,
  fetchProductPage,
  type ProductBody,
  putProductOnSale,
  takeProductOffSale,
  updateProduct,
} from '@/api/products'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'

vi.mock('@/platform/messages')

const POTATOES = {
  tenantCode: '100101',
  productName: '荷兰十五土豆 沙地',
  categoryId: 10010203,
  productPrice: 26,
  quantity: 200,
  quantityMode: 'limited',
  units: [{ unitId: 4, isBase: 1, ratio: 10 }],
  mediaFileIds: [],
  detailFileIds: [],
  certs: [],
  content: '<p>黄皮黄心</p>',
} as unknown as ProductBody

const found = async (query: object) => {
  const { rows } = await fetchProductPage({ page: 1, pageSize: 50, ...query })
  return rows.map(({ variety }) => variety)
}

const intended = async () => (await getPage('app/trade/cart/page', { page: 1, pageSize: 10 })).rows

it('takes a listing from publishing to deletion, and shows it only while it is on sale', async () => {
  const demo = connectDemo('01')
  const id = (await createProduct({ ...POTATOES, visibility: 2, visibleUserIds: ['102'] }, null, createErrand()))!
  demo.signIn('02')
  expect(await found({ keyword: '土豆', categoryId: 100102 })).toContain(POTATOES.productName)
  expect(await fetchProductDetail(id)).toMatchObject({ listPrice: 26, unit: '箱', content: '<p>黄皮黄心</p>' })
  await addCartItem(id, { errand: createErrand() })
  expect(await intended()).toHaveLength(1)
  demo.signIn('26')
  expect(await found({ keyword: '荷兰十五' })).toEqual([])

  demo.signIn('01')
  demo.market.listings.at(-1)!.remainingQuantity = 150 // some were sold
  expect(await fetchMyProductDetail(id)).toMatchObject({ quantity: 150 })
  const { content, ...unchanged } = POTATOES
  await updateProduct({ ...unchanged, productId: id, productPrice: 25 }, createErrand())
  expect(await fetchMyProductDetail(id)).toMatchObject({ productPrice: 25, content, visibility: 2 })
  Object.assign(demo.market.listings.at(-1)!, { status: 'offline', remainingQuantity: 0 })
  await expect(putProductOnSale({ id, variety: '', tenantCode: '100101' })).rejects.toMatchObject({ msg: /售罄/ })
  await updateProduct({ ...unchanged, productId: id, quantity: 0, submitOnline: true }, createErrand())
  expect(await found({ keyword: '荷兰十五' })).toEqual([])
  await updateProduct({ ...unchanged, productId: id, submitOnline: true }, createErrand())
  expect(await found({ keyword: '荷兰十五' })).toEqual([POTATOES.productName])
  await expect(deleteProduct({ id, variety: '' }, createErrand())).rejects.toMatchObject({ msg: /先下架/ })
  await takeProductOffSale({ id, variety: '', tenantCode: '100101' })
  expect(await found({ keyword: '荷兰十五' })).toEqual([])
  demo.signIn('02')
  expect(await intended()).toEqual([])
  demo.signIn('01')
  await deleteProduct({ id, variety: '' }, createErrand())
  await expect(fetchMyProductDetail(id)).rejects.toMatchObject({})
})
