import { ref, watch } from 'vue'

/**
 * For a search box that only searches when the user presses the search key. `typed` is the text in the box. `word` is
 * what was last searched for, and '' once the box is empty.
 */
export function useSubmittedSearch() {
  const typed = ref('')
  const word = ref('')
  watch(typed, (text) => {
    if (!text.trim()) word.value = ''
  })

  /** Searches for the typed text. The list reloads by itself if `word` changes; otherwise it is refreshed here. */
  function search(list: { refresh(): unknown }) {
    const text = typed.value.trim()
    if (text === word.value) void list.refresh()
    else word.value = text
  }

  /** When one of these filters changes, the typed text is searched for as well, even without the search key. */
  function searchWith(filters: () => unknown) {
    watch(filters, () => (word.value = typed.value.trim()), { flush: 'sync' }) // sync: before the list reloads
  }

  return { typed, word, search, searchWith }
}
