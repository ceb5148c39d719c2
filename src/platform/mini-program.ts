import { failure } from './failure'
import { isNative } from './shell'

/** A WeChat mini program, and what WeChat needs to know about the app that opens it. */
export interface MiniProgram {
  /** The id that WeChat has given to this app. */
  appId: string
  /** This app's universal link. Only iPhones need it. */
  universalLink?: string
  /** The id of the mini program, such as "gh_0123456789ab". */
  userName: string
  path: string
  /** 0: released. 1 and 2: versions for tests. */
  type: number
}

/** Resolves once WeChat has opened the mini program, and rejects if it did not. */
export async function openMiniProgram({ appId, universalLink, userName, path, type }: MiniProgram): Promise<void> {
  if (!isNative) throw failure('openMiniProgram', 'not supported')
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  await CapacitorWechat.initialize({ appId, universalLink })
  const left = new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }))
  // Waits until the user has left this app. The plugin's promise rejects if WeChat can't open the program, but it only
  // resolves when the user returns.
  await Promise.race([left, CapacitorWechat.openMiniProgram({ username: userName, path, type })])
}
