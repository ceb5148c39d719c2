import { config } from '@/env/config'

/**
 * Few phones can show HEIC photos. For photos in the object store, returns a URL that converts them to JPEG. All other
 * URLs stay as they are.
 */
export function heicPreviewUrl(url: string | null | undefined, ossBase: string = config.ossBase): string {
  const address = (url ?? '').trim()
  const [path = ''] = address.split('?', 1)
  const isStored = ossBase && hostOf(path) === hostOf(ossBase)
  if (!isStored || !/\.hei[cf]$/i.test(path) || address.includes('x-oss-process=')) return address
  return `${address}${address === path ? '?' : '&'}x-oss-process=image/resize,w_1600/format,jpg`
}

function hostOf(address: string): string {
  return (address.split('/')[2] ?? '').toLowerCase()
}
