import type { InvoiceTitle } from '@/api/settlement'
import { getStored, setStored } from '@/platform/storage'

/** Old ones lack whose they are, and are everybody's. */
type KeptTitle = InvoiceTitle & { userId?: string }

const KEPT = 8

function readTitles(): KeptTitle[] {
  const titles = getStored('invoice_titles')
  return Array.isArray(titles) ? (titles as KeptTitle[]) : []
}

/** Those that the user has used on this phone, the latest first. */
export function invoiceTitles(user: string): InvoiceTitle[] {
  const visible = readTitles().filter(({ userId = user }) => userId === user)
  const names = visible.map(({ buyerName }) => buyerName)
  return visible
    .filter(({ buyerName }, index) => names.indexOf(buyerName) === index)
    .slice(0, KEPT)
    .map(({ userId: _, ...title }) => title)
}

export function keepInvoiceTitle(user: string, title: InvoiceTitle): void {
  const titles = readTitles()
  const own = titles.filter(({ userId, buyerName }) => userId === user && buyerName !== title.buyerName)
  const others = titles.filter(({ userId }) => userId !== user)
  setStored('invoice_titles', [{ ...title, userId: user }, ...own.slice(0, KEPT - 1), ...others])
}
