/** What lies over the page and closes at the back key or Escape, the topmost last. */
const layers = new Set<() => void>()

let onChange = () => {}

/** Until the returned function is called, the back key and Escape call `dismiss` and the page stays. */
export function takeBackKey(dismiss: () => void): () => void {
  layers.add(dismiss)
  document.addEventListener('keydown', dismissAtEscape)
  onChange()
  return () => {
    layers.delete(dismiss)
    onChange()
  }
}

function dismissAtEscape(event: KeyboardEvent): void {
  if (event.key === 'Escape' && !event.isComposing && dismissTopLayer()) event.preventDefault()
}

/** Whether something above the pages has used up the way back. */
export function dismissTopLayer(): boolean {
  const dismiss = [...layers].at(-1)
  dismiss?.()
  return Boolean(dismiss)
}

export function hasLayers(): boolean {
  return layers.size > 0
}

/** For the page stack: calls when a layer has come or gone. */
export function watchLayers(run: () => void): void {
  onChange = run
}
