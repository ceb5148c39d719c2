/*
 * Serves stocktakes: the list, the detail page, the prefilled form and the submission. Lines keep
 * the found and the booked quantity, and the differences are computed from these whenever a
 * document is shown. A submission goes to `count`, which corrects the stock and stores the
 * document.
 */
import { Hono } from 'hono'
import type { BookLine, InventoryCheck } from '@/api/inventory-documents'
import { sumQuantities } from '@/domain/warehouse'
import type { Tour, Write } from '../app'
import { ok, okPage } from '../envelope'
import type { Demo } from '../session'
import { clerkOf, findDocument, productsOf } from './book'
import { count, type Document, type Line } from './documents'
import { optionText } from './goods'
import { newLines } from './trade-forms'
import { foundDocuments, lineFields, headOf, statusOf } from './trade-records'

export const TOUR: Tour[] = [
  { url: '/pages-inventory/check/list', as: '01' },
  { url: '/pages-inventory/check/list', as: '03', note: '还没有盘点' },
  { url: '/pages-inventory/check/detail?id=9088', as: '01' },
  { url: '/pages-inventory/check/detail?id=9084', as: '01', note: '已作废' },
  { url: '/pages-inventory/check/form', as: '01' },
  { url: '/pages-inventory/check/form', as: '03', note: '还没有商品' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-inventory/check/detail?id=9088',
    as: '01',
    tap: ['作废此盘点单', '确定作废'],
    look: (market) => statusOf(market, 9088),
    result: '90',
  },
  {
    url: '/pages-inventory/check/form',
    as: '01',
    fill: { 盘点明细: [], 商品名: ['菠菜（斤） +添加'], 菠菜实盘: '1000', 差异原因: ['自然损耗'] },
    tap: ['提交'],
    look: newLines,
    result: [['check', '菠菜', 1000]],
  },
]

export const routes = new Hono<Demo>()

/**
 * Negative when goods are missing: 95 found against 100 booked gives -5. Without a booked
 * quantity, everything found counts as surplus.
 */
function differenceOf({ qty, bookQty = 0 }: Line): number {
  return sumQuantities([qty, -bookQty])
}

function checkRow(document: Document): InventoryCheck {
  const { no, date, checkBy, checkScope, lines } = document
  // Surplus and loss are summed apart and don't cancel out. Differences of 3 and -5 give a
  // `profitQty` of 3 and a `lossQty` of 5, both positive.
  const differences = lines.map(differenceOf)
  return {
    ...headOf(document),
    checkNo: no,
    checkDate: date,
    checkBy,
    checkScope,
    profitQty: sumQuantities(differences.filter((difference) => difference > 0)),
    lossQty: sumQuantities(differences.filter((difference) => difference < 0).map((difference) => -difference)),
  }
}

routes.get('/app/inventory/check/list', (c) => okPage(c, foundDocuments(c, 'check').map(checkRow)))

routes.get('/app/inventory/check/:id', (c) => {
  const clerk = clerkOf(c)
  // Searches only the company's own stocktakes, so the id of a sale or of another company's
  // document also answers null.
  const document = findDocument(clerk, 'check', c.req.param('id'))
  if (!document) return ok(c, null)
  const items = document.lines.map((line) => ({
    ...lineFields(clerk, line),
    bookQty: line.bookQty,
    actualQty: line.qty,
    diffQty: differenceOf(line),
    diffReasonText: optionText('diffReason', line.diffReason),
  }))
  return ok<InventoryCheck>(c, { ...checkRow(document), items })
})

routes.post('/app/inventory/check/prefill', (c) => {
  // Switched-off products must stay out, because `count` refuses the whole form if it contains
  // one.
  const stocked = productsOf(clerkOf(c)).filter(({ qty, status }) => qty > 0 && status !== '1')
  // The form sends `bookQty` back, and `count` computes the stock change from that value.
  return ok<BookLine[]>(
    c,
    stocked.map(({ id, productName, unit, qty }) => ({ productId: id, productName, unit, bookQty: qty })),
  )
})

routes.post('/app/inventory/check', async (c) => {
  // `count` checks all lines before it changes any stock, so a refused form leaves the book as it
  // was.
  count(clerkOf(c), await c.req.json())
  return ok(c, null)
})
