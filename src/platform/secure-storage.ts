import { isNative } from './shell'

/** Where there is no key store, secrets live as long as the page. */
const memory = new Map<string, string>()

/** The phone's key store, for what must not lie in plain storage. '' when nothing is kept. */
export async function getSecret(key: string): Promise<string> {
  if (!isNative) return memory.get(key) ?? ''
  const { SecureStorage } = await keyStore()
  return (await SecureStorage.getItem(key)) ?? ''
}

export async function setSecret(key: string, value: string): Promise<void> {
  if (!isNative) return void memory.set(key, value)
  const { SecureStorage } = await keyStore()
  await SecureStorage.setItem(key, value)
}

export async function removeSecret(key: string): Promise<void> {
  if (!isNative) return void memory.delete(key)
  const { SecureStorage } = await keyStore()
  await SecureStorage.removeItem(key)
}

/** Not the plugin itself: it answers to every name, also to `then`, and whoever awaits it waits for ever. */
const keyStore = () => import('@aparajita/capacitor-secure-storage')
