import { config } from '@/env/config'

const base = config.staticBase || `${import.meta.env.BASE_URL}static`

/** The address of a fixed picture such as "home/nav/veg.png"; '' for none. */
export function staticAssetUrl(path: string): string {
  const file = path.replace(/^\/+/, '')
  return file && `${base}/${file}`
}
