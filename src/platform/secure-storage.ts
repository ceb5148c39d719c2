import { isNative } from './shell'

/** Browsers have no key store. There, secrets last until the page is closed or reloaded. */
const memory = new Map<string, string>()

/** Reads from the phone's key store, which holds what must not be in plain storage. '' if there is nothing. */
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

/** Returns the module and not the plugin, which can't be awaited: it has a method for every name, even for `then`. */
const keyStore = () => import('@aparajita/capacitor-secure-storage')
