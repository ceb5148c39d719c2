import { get } from '@/core/request/request'
import { withNumbers } from './numbers'

export interface UpdateInfo {
  /** "wgt": new web files for the installed app; "full": a new installer. All other values: no update. */
  updateMode?: string | null
  versionCode?: number | null
  versionName?: string | null
  changelog?: string | null
  force?: boolean | null
  wgtUrl?: string | null
  /** The web page from which users can download the installer. */
  downloadUrl?: string | null
}

/** All phones get the same versions of the app. The back end lists them under "android". */
export function fetchLatestVersion(versionCode: number): Promise<UpdateInfo | null> {
  return withNumbers(get('app/version/latest', { versionCode, platform: 'android' }), { versionCode: true })
}
