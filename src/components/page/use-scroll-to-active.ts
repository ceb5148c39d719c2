import { onMounted, type Ref, watch } from 'vue'

/**
 * Scrolls a horizontal line of choices so that the active one (class "on") is in the middle. Does so again whenever the
 * result of `active` changes.
 */
export function useScrollToActive(line: Readonly<Ref<HTMLElement | null>>, active: () => unknown): void {
  function show() {
    const box = line.value
    const choice = box?.querySelector<HTMLElement>('.on')
    if (choice) box!.scrollTo({ left: choice.offsetLeft - (box!.clientWidth - choice.offsetWidth) / 2 })
  }
  onMounted(show)
  watch(active, show, { flush: 'post' })
}
