import { failure } from './failure'
import { isNative } from './shell'

/** Of WeChat, as one's own app may open it. */
export interface MiniProgram {
  /** WeChat's name for the app. */
  appId: string
  /** The app's universal link, which iPhones need. */
  universalLink?: string
  userName: string
  path: string
  type: number
}

/** Settles when the mini program has come up. Rejects when it has not. */
export async function openMiniProgram({ appId, universalLink, userName, path, type }: MiniProgram): Promise<void> {
  if (!isNative) throw failure('openMiniProgram', 'not supported')
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  await CapacitorWechat.initialize({ appId, universalLink })
  const left = new Promise((resolve) => document.addEventListener('visibilitychange', resolve, { once: true }))
  // WeChat answers when the user comes back, with what he did there. Before he has left, it can only be a refusal.
  await Promise.race([left, CapacitorWechat.openMiniProgram({ username: userName, path, type })])
}
