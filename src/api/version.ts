import { get } from '@/core/request/request'
import { withNumbers } from './numbers'

export interface UpdateInfo {
  /** "wgt": a package for the installed shell; "full": a new installer; else nothing new. */
  updateMode?: string | null
  versionCode?: number | null
  versionName?: string | null
  changelog?: string | null
  force?: boolean | null
  wgtUrl?: string | null
  /** The page with the installer. */
  downloadUrl?: string | null
}

/** The back end knows one line of versions for all phones, under "android". */
export function fetchLatestVersion(versionCode: number): Promise<UpdateInfo | null> {
  return withNumbers(get('app/version/latest', { versionCode, platform: 'android' }), { versionCode: true })
}
