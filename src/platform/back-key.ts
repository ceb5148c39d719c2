/** A function for each sheet, dialog or mask over the page, which closes it. The topmost comes last. */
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

/** Closes the topmost overlay. Returns false if there is none, so that the back key is free for the page. */
export function dismissTopOverlay(): boolean {
  const dismiss = [...overlays].at(-1)
  dismiss?.()
  return Boolean(dismiss)
}

export function hasOverlays(): boolean {
  return overlays.size > 0
}

/** For the page stack: `run` is called whenever an overlay opens or closes. */
export function watchOverlays(run: () => void): void {
  onChange = run
}
