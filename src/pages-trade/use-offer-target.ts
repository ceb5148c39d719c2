import { computed, reactive, ref } from 'vue'
import type { Id } from '@/core/format/id'
import { type LoadedRecord, onNewSession, usePageRecord } from '@/core/data/use-record'
import { onPagePullDown } from '@/platform/pages'

interface OfferedOn<Subject> {
  readonly record: LoadedRecord<object>
  /** To choose from; none when the page is about a single one. */
  readonly open: readonly Subject[]
  /** Taken anew with each load, also once it is no longer open. */
  readonly shown: Subject | undefined
  choose(id: Id): void
}

/**
 * What the user has got offers for: his demands, or his auctions. The page shows the one that `id` names, or else the
 * first of those that are open, until he chooses another one.
 */
export function useOfferedOn<Subject extends { id: Id }>(
  id: Id | undefined,
  fetchOpen: () => Promise<Subject[]>,
  fetchAll: () => Promise<Subject[]>,
): OfferedOn<Subject> {
  const wanted = ref(id)
  const isWanted = (subject: Subject) => String(subject.id) === String(wanted.value)

  const record = usePageRecord(async () => {
    wanted.value ??= shown.value?.id
    const open = id ? [] : await fetchOpen()
    const isClosed = wanted.value !== undefined && !open.some(isWanted)
    const others = isClosed ? await fetchAll() : []
    const isOlder = id && !others.some(isWanted) // and may wait for its user all the same
    return { open, closed: isOlder ? await fetchOpen() : others }
  })
  const open = computed(() => record.value?.open ?? [])
  const shown = computed((): Subject | undefined => {
    const found = [...open.value, ...(record.value?.closed ?? [])].find(isWanted)
    return found ?? (id ? undefined : open.value[0])
  })

  onPagePullDown(record.load)
  onNewSession(record.load)

  return reactive({ record, open, shown, choose: (chosen: Id) => void (wanted.value = chosen) }) as OfferedOn<Subject>
}
