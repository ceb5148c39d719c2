import type { InvoiceTitle } from '@/api/settlement'
import { getStored, removeStored } from '@/platform/storage'
import { loadLocalDraft, saveLocalDraft } from '@/store/tillpay-drafts'

const MAX_TITLES = 8

interface StoredTitles {
  titles: InvoiceTitle[]
}

/**
 * The invoice titles that the user has used on this phone, latest first. They are in the phone's key store, because
 * they contain bank accounts.
 */
export async function loadInvoiceTitles(): Promise<InvoiceTitle[]> {
  const { titles } = (await loadLocalDraft<StoredTitles>('titles')) ?? (await takeOldTitles())
  return titles
}

export async function storeInvoiceTitle(title: InvoiceTitle): Promise<void> {
  const others = (await loadInvoiceTitles()).filter(({ buyerName }) => buyerName !== title.buyerName)
  await saveLocalDraft('titles', { titles: [title, ...others].slice(0, MAX_TITLES) } satisfies StoredTitles)
}

/**
 * Moves the titles that earlier versions of the app left in plain storage. Those versions did not store whose titles
 * they were, so the first user of this form gets them.
 */
async function takeOldTitles(): Promise<StoredTitles> {
  const old = getStored('invoice_titles')
  const stored = { titles: Array.isArray(old) ? (old as InvoiceTitle[]) : [] }
  if (stored.titles.length) await saveLocalDraft('titles', stored)
  removeStored('invoice_titles')
  return stored
}
