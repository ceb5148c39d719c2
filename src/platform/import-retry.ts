/**
 * Wraps a dynamic import so that it can be retried: `const loadSheet = withImportRetry(() => import('./sheet.vue'))`.
 * If the code can't be fetched, `loadSheet` rejects, and tries again when it is next called. If it then fails because a
 * new release has replaced the code, the app reloads.
 */
export function withImportRetry<A extends unknown[], T>(load: (...args: A) => Promise<T>): (...args: A) => Promise<T> {
  let hasFailed = false
  return async (...args) => {
    if (hasFailed) await fetchAgain()
    try {
      const code = await load(...args)
      hasFailed = false
      return code
    } catch (error) {
      if (hasFailed && (await isOutdated())) location.reload()
      hasFailed = true
      throw error
    }
  }
}

/** iPhones remember that a preloaded file failed, and don't request it again until it is fetched in another way. */
async function fetchAgain(): Promise<void> {
  const links = document.querySelectorAll<HTMLLinkElement>('link[as=script]')
  await Promise.allSettled([...links].map(({ href }) => fetch(href)))
}

/**
 * After a release, the server no longer has the files of the version that runs here. Some servers answer with 404,
 * others with their start page.
 */
async function isOutdated(): Promise<boolean> {
  const answer = await fetch(import.meta.url, { method: 'HEAD', cache: 'no-store' }).catch(() => null)
  const isPage = answer?.headers.get('Content-Type')?.startsWith('text/html')
  return answer?.status === 404 || Boolean(answer?.ok && isPage)
}
