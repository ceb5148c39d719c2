import type { InvoiceTitle } from '@/api/settlement'
import { getStored, removeStored } from '@/platform/storage'
import { loadLocalDraft, saveLocalDraft } from '@/store/tillpay-drafts'

const KEPT = 8

interface Kept {
  titles: InvoiceTitle[]
}

/** Those that the user has used on this phone, the latest first. They name bank accounts, so the key store has them. */
export async function invoiceTitles(): Promise<InvoiceTitle[]> {
  const { titles } = (await loadLocalDraft<Kept>('titles')) ?? (await takeOldTitles())
  return titles
}

export async function keepInvoiceTitle(title: InvoiceTitle): Promise<void> {
  const others = (await invoiceTitles()).filter(({ buyerName }) => buyerName !== title.buyerName)
  await saveLocalDraft('titles', { titles: [title, ...others].slice(0, KEPT) } satisfies Kept)
}

/** Earlier versions of the app kept them in plain storage, and did not say whose they are: they go to the first who asks. */
async function takeOldTitles(): Promise<Kept> {
  const old = getStored('invoice_titles')
  const kept = { titles: Array.isArray(old) ? (old as InvoiceTitle[]) : [] }
  if (kept.titles.length) await saveLocalDraft('titles', kept)
  removeStored('invoice_titles')
  return kept
}
