/** iPhones remember that a file did not come ahead of its use, and don't ask again until it is fetched in another way. */
export async function fetchAgain(): Promise<void> {
  const links = document.querySelectorAll<HTMLLinkElement>('link[rel=modulepreload]')
  await Promise.allSettled([...links].map(({ href }) => fetch(href)))
}

/** After a release, the files of the version that still runs here are gone from the server. */
export async function isOutdated(): Promise<boolean> {
  const answer = await fetch(import.meta.url, { method: 'HEAD', cache: 'no-store' }).catch(() => null)
  return answer?.status === 404
}
