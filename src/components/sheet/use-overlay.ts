import { nextTick, onActivated, onDeactivated, ref, type ShallowRef, watch } from 'vue'
import { takeBackKey } from '@/platform/back-key'
import { rememberFocus } from '@/platform/focus'
import { skipHastyTap } from '@/platform/hasty-taps'

/** The open sheets, dialogs and menus, the topmost last. */
const overlays: HTMLElement[] = []

/**
 * For a box that lies over the page while it is open, such as a sheet or a dialog. The focus goes into it, stays there
 * and returns afterwards. The back key and Escape call `dismiss`.
 *
 * The box that opens last has to lie on top. For that, its z-index must be at least `--above`, which is set here.
 */
export function useOverlay(
  box: Readonly<ShallowRef<HTMLElement | null>>,
  isOpen: () => boolean,
  dismiss: () => void,
): void {
  const onScreen = ref(true)
  onActivated(() => (onScreen.value = true))
  onDeactivated(() => (onScreen.value = false)) // the page above gets the back key

  let returnFocus = () => {}
  watch(
    () => (isOpen() && onScreen.value ? box.value : null),
    (layer, _, onCleanup) => {
      if (!layer) return
      // Remembers the element that gets the focus back when the box closes. It must lie outside the box. After a return
      // from another page, the focus may be inside already: then the element from before stays.
      if (!layer.contains(document.activeElement)) returnFocus = rememberFocus()
      const releaseBackKey = takeBackKey(dismiss)
      const below = overlays.at(-1)
      layer.style.setProperty('--above', below ? `${Number(getComputedStyle(below).zIndex) + 1}` : null)
      overlays.push(layer)
      skipHastyTap()
      document.addEventListener('keydown', keepFocus)
      document.addEventListener('focusout', regainFocus)
      // A box that is opened again becomes visible only at the end of this tick, and can't take the focus before.
      void nextTick(() => layer.contains(document.activeElement) || layer.focus({ preventScroll: true }))

      onCleanup(() => {
        releaseBackKey()
        overlays.splice(overlays.indexOf(layer), 1)
        skipHastyTap()
        returnFocus()
      })
    },
    { flush: 'post' },
  )
}

const CONTROLS = 'a[href], button:enabled, input:enabled, select:enabled, textarea:enabled, [tabindex="0"]'

/** Keeps the focus in the box when the user presses the tab key: after the last control comes the first. */
function keepFocus(event: KeyboardEvent): void {
  const layer = overlays.at(-1)
  if (!layer || event.key !== 'Tab') return
  const controls = [...layer.querySelectorAll<HTMLElement>(CONTROLS)].filter((control) => control.offsetParent)
  const [next, end] = event.shiftKey ? [controls.at(-1), controls[0]] : [controls[0], controls.at(-1)]
  if (![end, layer, document.body].includes(document.activeElement as HTMLElement)) return
  event.preventDefault()
  next?.focus()
}

/** When the control that has the focus is removed, the box itself gets the focus. */
async function regainFocus({ relatedTarget }: FocusEvent): Promise<void> {
  await nextTick()
  if (!relatedTarget && document.activeElement === document.body) overlays.at(-1)?.focus({ preventScroll: true })
}
