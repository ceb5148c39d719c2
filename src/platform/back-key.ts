/**
 * The functions that close the sheets and dialogs over the page, the topmost last. The loading mask has one that does
 * nothing, so that the back key is ignored.
 */
const overlays = new Set<() => void>()

let onChange = () => {}

/** Makes the back key and Escape call `dismiss` instead of leaving the page, until the returned function is called. */
export function takeBackKey(dismiss: () => void): () => void {
  overlays.add(dismiss)
  document.addEventListener('keydown', dismissAtEscape)
  onChange()
  return () => {
    overlays.delete(dismiss)
    onChange()
  }
}

function dismissAtEscape(event: KeyboardEvent): void {
  if (event.key === 'Escape' && !event.isComposing && dismissTopOverlay()) event.preventDefault()
}

/** Closes the topmost sheet or dialog. Returns false if there is none: then the back key may close the page. */
export function dismissTopOverlay(): boolean {
  const dismiss = [...overlays].at(-1)
  dismiss?.()
  return Boolean(dismiss)
}

export function hasOverlays(): boolean {
  return overlays.size > 0
}

/** For the page stack: `run` is called whenever a sheet or dialog opens or closes. */
export function watchOverlays(run: () => void): void {
  onChange = run
}
