import type { Context } from 'hono'
import type { Id } from '@/core/format/id'
import { timeText } from '../dates'
import { refuse } from '../envelope'
import { companyOf, perMarket, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import type { Clerk, Document, Kind, Movement, Product } from './documents'
import { seedBooks } from './seed-history'

export const books = perMarket(seedBooks)

/**
 * The user as a clerk, who can write into the stock book of their company. Refuses companies without a shop: they have
 * no stock book.
 */
export function clerkOf(c: Context<Demo>): Clerk {
  const { market } = c.var
  const { tenantCode, person } = signedIn(c)
  if (!companyOf(market, tenantCode)?.store) refuse('进销存仅对入驻商户开放')
  return { ...books(market), tenantCode, name: person.nickName, time: timeText(), nextId: market.nextId }
}

export function productsOf({ products, tenantCode }: Clerk): Product[] {
  return products.filter((product) => product.tenantCode === tenantCode)
}

/** The company's documents of one kind, latest first. */
export function documentsOf({ documents, tenantCode }: Clerk, kind: Kind): Document[] {
  return documents.filter((document) => document.kind === kind && document.tenantCode === tenantCode).reverse()
}

export function findDocument(clerk: Clerk, kind: Kind, id: Id): Document | undefined {
  return documentsOf(clerk, kind).find((document) => isSameId(document.id, id))
}

/** All changes of the company's stock, latest first. */
export function movementsOf({ movements, tenantCode }: Clerk): Movement[] {
  return movements.filter((movement) => movement.tenantCode === tenantCode).reverse()
}
