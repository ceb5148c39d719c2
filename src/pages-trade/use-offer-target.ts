import { computed, reactive, ref } from 'vue'
import { type LoadedRecord, onNewSession, usePageRecord } from '@/core/data/use-record'
import type { Id } from '@/core/format/id'
import { onPagePullDown } from '@/platform/pages'

interface OfferTarget<Subject> {
  readonly record: LoadedRecord<object>
  /** The open demands or auctions, to choose from. [] if the page was opened for a single one. */
  readonly open: readonly Subject[]
  /** The demand or auction whose offers are shown. It is refreshed with the page, even if it is no longer open. */
  readonly shown: Subject | undefined
  choose(id: Id): void
}

/**
 * For pages of received offers: the user's own demands or auctions. With an `id`, the page shows only that one.
 * Otherwise it shows the first open one, until the user chooses another.
 */
export function useOfferTarget<Subject extends { id: Id }>(
  id: Id | undefined,
  fetchOpen: () => Promise<Subject[]>,
  fetchAll: () => Promise<Subject[]>,
): OfferTarget<Subject> {
  const chosenId = ref(id)
  const isChosen = (subject: Subject) => String(subject.id) === String(chosenId.value)

  const record = usePageRecord(async () => {
    chosenId.value ??= shown.value?.id
    const open = id ? [] : await fetchOpen()
    const isClosed = chosenId.value !== undefined && !open.some(isChosen)
    const others = isClosed ? await fetchAll() : []
    // `fetchAll` returns only the latest ones. If the requested one is older, it may still be among the open ones.
    const isOlder = id && !others.some(isChosen)
    return { open, closed: isOlder ? await fetchOpen() : others }
  })
  const open = computed(() => record.value?.open ?? [])
  const shown = computed((): Subject | undefined => {
    const found = [...open.value, ...(record.value?.closed ?? [])].find(isChosen)
    return found ?? (id ? undefined : open.value[0])
  })

  onPagePullDown(record.load)
  onNewSession(record.load)

  return reactive({
    record,
    open,
    shown,
    choose: (chosen: Id) => void (chosenId.value = chosen),
  }) as OfferTarget<Subject>
}
