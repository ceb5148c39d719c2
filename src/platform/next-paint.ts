/** Resolves once the browser has painted the latest changes. Await it before work that must not delay them. */
export function nextPaint(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}
