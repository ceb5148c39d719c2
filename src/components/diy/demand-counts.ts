import { countMyStartedAuctions } from '@/api/auctions'
import { countMyPurchases } from '@/api/purchases'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { writeCount } from '@/core/request/write-tracker'
import { readStoredToken } from '@/core/session/current-user'
import { getStored } from '@/platform/storage'

/** A count is undefined if it could not be loaded. */
export interface DemandCounts {
  purchases?: number
  tenders?: number
}

/**
 * Widgets that count at the same time share these requests. After a write, or a change of the user or company, they are
 * sent anew: see the key in `countDemands`.
 */
const requests = createCachedFetch<DemandCounts, string>(async () => {
  const [purchases, tenders] = await Promise.all([
    countMyPurchases().catch(() => null),
    countMyStartedAuctions('tender').catch(() => null),
  ])
  return {
    purchases: purchases ? sumOf(purchases.pendingAudit, purchases.publicizing, purchases.partiallyDealt) : undefined,
    tenders: tenders ? sumOf(tenders.draft, tenders.pending, tenders.running) : undefined,
  }
})

function sumOf(...counts: (number | null | undefined)[]) {
  return counts.reduce<number>((sum, count) => sum + (Number(count) || 0), 0)
}

/** Counts the user's open purchases and tenders. If one of them can't be counted, its value from `previous` stays. */
export async function countDemands(previous?: DemandCounts): Promise<DemandCounts> {
  const { purchases = previous?.purchases, tenders = previous?.tenders } = await requests.load(
    [readStoredToken(), getStored('orgId'), writeCount()].join(),
  )
  requests.forget()
  return { purchases, tenders }
}
