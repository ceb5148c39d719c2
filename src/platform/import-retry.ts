/**
 * For code that is fetched when it is needed: `const loadSheet = lazily(() => import('./sheet.vue'))`. Rejects when it
 * does not come, and the next call asks for it again.
 */
export function lazily<A extends unknown[], T>(load: (...args: A) => Promise<T>): (...args: A) => Promise<T> {
  let lost = false
  return async (...args) => {
    if (lost) await fetchAgain()
    try {
      const code = await load(...args)
      lost = false
      return code
    } catch (error) {
      if (lost && (await isOutdated())) location.reload()
      lost = true
      throw error
    }
  }
}

/** iPhones remember that a file did not come ahead of its use, and don't ask again until it is fetched in another way. */
async function fetchAgain(): Promise<void> {
  const links = document.querySelectorAll<HTMLLinkElement>('link[as=script]')
  await Promise.allSettled([...links].map(({ href }) => fetch(href)))
}

/** After a release, the files of the version that still runs here are gone. Some servers then send their start page. */
async function isOutdated(): Promise<boolean> {
  const answer = await fetch(import.meta.url, { method: 'HEAD', cache: 'no-store' }).catch(() => null)
  const isPage = answer?.headers.get('Content-Type')?.startsWith('text/html')
  return answer?.status === 404 || Boolean(answer?.ok && isPage)
}
