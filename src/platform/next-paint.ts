/** Settles when the browser has drawn what has just changed: what can wait that long does not hold it up. */
export function drawn(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}
