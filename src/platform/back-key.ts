/** A function for each sheet, dialog or mask over the page, which closes it. The topmost comes last. */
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

/** Closes the topmost layer. Returns false if there is none, so that the back key is free for the page. */
export function dismissTopLayer(): boolean {
  const dismiss = [...layers].at(-1)
  dismiss?.()
  return Boolean(dismiss)
}

export function hasLayers(): boolean {
  return layers.size > 0
}

/** For the page stack: `run` is called whenever a layer opens or closes. */
export function watchLayers(run: () => void): void {
  onChange = run
}
