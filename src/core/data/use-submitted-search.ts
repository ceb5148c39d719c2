import { ref, watch } from 'vue'

/** For a search box that waits for the search key: `word` is what was searched for, until it is deleted. */
export function useSearchedWord() {
  const typed = ref('')
  const word = ref('')
  watch(typed, (text) => {
    if (!text.trim()) word.value = ''
  })

  /** The list follows `word` by itself; the same one again asks anew. */
  function search(list: { refresh(): unknown }) {
    const text = typed.value.trim()
    if (text === word.value) void list.refresh()
    else word.value = text
  }

  /** A tap on one of these filters searches for what has been typed, too. */
  function searchWith(filters: () => unknown) {
    watch(filters, () => (word.value = typed.value.trim()), { flush: 'sync' }) // before the list follows them
  }

  return { typed, word, search, searchWith }
}
