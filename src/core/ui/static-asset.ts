import { config } from '@/env/config'

const base = config.staticBase || `${import.meta.env.BASE_URL}static`

/** The URL of a static picture, such as "home/nav/veg.png"; '' for an empty path. */
export function staticAssetUrl(path: string): string {
  const file = path.replace(/^\/+/, '')
  return file && `${base}/${file}`
}
