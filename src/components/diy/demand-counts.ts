import { countMyStartedAuctions } from '@/api/auctions'
import { countMyPurchases } from '@/api/purchases'
import { readStoredToken } from '@/core/session/session'
import { createSharedLoad } from '@/core/request/cached-fetch'
import { writeCount } from '@/core/request/write-tracker'
import { getStored } from '@/platform/storage'

/** What is missing could not be counted. */
export interface DemandCounts {
  purchases?: number
  tenders?: number
}

/** Of each session and company one at a time, for all who ask before the next write. */
const requests = createSharedLoad<DemandCounts, string>(async () => {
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

/** The user's open demands; those that cannot be counted stay as they were. */
export async function countDemands(held?: DemandCounts): Promise<DemandCounts> {
  const { purchases = held?.purchases, tenders = held?.tenders } = await requests.load(
    [readStoredToken(), getStored('orgId'), writeCount()].join(),
  )
  requests.forget()
  return { purchases, tenders }
}
