import { fetchOrderDetail, type OrderItem, type OrderView } from '@/api/orders'
import { fetchMyProductDetail, fetchProductDetail } from '@/api/products'
import { type DemandDetail, getPurchaseDetail } from '@/api/purchases'
import type { Id } from '@/core/format/id'
import { decode } from '@/platform/query'

export type SourceKind = 'order' | 'product' | 'purchase'

/** The order, product or purchase demand that an agreement is based on, with all that the form needs of it. */
export interface AgreementSource {
  kind: SourceKind
  name: string
  variety: string
  /** For products: the units to choose from. Otherwise empty. */
  units: { unitId: Id; unitName: string }[]
  /** The unit if there is nothing to choose. */
  unitName: string
  specText: string
  originText: string
  deliveryAddr?: string
  deliveryType?: number | null
  payTiming?: number | null
  /** For orders: the agreement to which the order already belongs. */
  agreementId?: Id | null
  /** For orders: the user's own company in the deal. */
  selfCompany?: string | null
}

/** Values from the page's address, for fields that the record lacks. `view` is the user's side of the order. */
interface Fallbacks {
  variety: string
  unit: string
  view: string
}

/** Decodes a text from a link that has encoded it more than once. */
export function plainText(text = ''): string {
  for (let round = 0; round < 2 && /%[0-9a-f]{2}/i.test(text); round++) text = decode(text)
  return text
}

export function fetchSource(kind: SourceKind, id: Id, fallbacks: Fallbacks): Promise<AgreementSource | null> {
  return { order: fromOrder, product: fromProduct, purchase: fromPurchase }[kind](id, fallbacks)
}

/** Other names that the back end may use for some fields of orders, products and demands. */
interface Described {
  productName?: string | null
  name?: string | null
  varietyText?: string | null
  unitName?: string | null
  deliveryAddrText?: string | null
  specText?: string | null
  originText?: string | null
}

async function fromOrder(id: Id, { variety, unit, view }: Fallbacks): Promise<AgreementSource | null> {
  const order = await fetchOrderDetail(id, view as OrderView)
  if (!order) return null
  const item: OrderItem & Described = order.items?.[0] ?? {}
  const goods = item.variety || item.productName || variety
  return {
    kind: 'order',
    name: goods || order.bizNo || '成交订单',
    variety: goods,
    units: [],
    unitName: item.unit || item.unitName || unit,
    specText: item.specText || '',
    originText: item.originText || '',
    agreementId: order.agreementId,
    selfCompany: order.selfCompany,
  }
}

async function fromProduct(id: Id, { variety, unit }: Fallbacks): Promise<AgreementSource | null> {
  const own = await fetchMyProductDetail(id, undefined, { showError: false }).catch(() => null)
  const product: (Described & { units?: { unitId: Id | null; unitName?: string | null }[] | null }) | null =
    own ?? (await fetchProductDetail(id))
  if (!product) return null
  const { productName, name, units, specText, originText } = product
  return {
    kind: 'product',
    name: productName || name || variety || '商品',
    variety: productName || variety,
    units: (units ?? []).map(({ unitId, unitName }) => ({ unitId: unitId!, unitName: unitName || '单位' })),
    unitName: unit,
    specText: specText || '',
    originText: originText || '',
  }
}

async function fromPurchase(id: Id, { variety, unit }: Fallbacks): Promise<AgreementSource | null> {
  const demand = await getPurchaseDetail(id)
  if (!demand) return null
  const { varietyText, unitName, deliveryAddrText, specText, originText }: DemandDetail & Described = demand
  return {
    kind: 'purchase',
    name: demand.purchaseNo || variety || '采购需求',
    variety: varietyText || demand.variety || variety,
    units: [],
    unitName: unitName || demand.unit || unit,
    specText: specText || demand.spec || '',
    originText: originText || demand.origin || '',
    deliveryAddr: deliveryAddrText || demand.receiveAddress || '',
    deliveryType: demand.deliveryType,
    payTiming: demand.payTiming,
  }
}
