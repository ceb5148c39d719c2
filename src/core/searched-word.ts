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

  return { typed, word, search }
}
