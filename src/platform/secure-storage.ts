import { isNative } from './shell'

/** Where there is no key store, secrets live as long as the page. */
const memory = new Map<string, string>()

const keyStore = async () => (await import('@aparajita/capacitor-secure-storage')).SecureStorage

/** The phone's key store, for what must not lie in plain storage. '' when nothing is kept. */
export async function getSecret(key: string): Promise<string> {
  if (!isNative) return memory.get(key) ?? ''
  return (await (await keyStore()).getItem(key)) ?? ''
}

export async function setSecret(key: string, value: string): Promise<void> {
  if (!isNative) return void memory.set(key, value)
  await (await keyStore()).setItem(key, value)
}

export async function removeSecret(key: string): Promise<void> {
  if (!isNative) return void memory.delete(key)
  await (await keyStore()).removeItem(key)
}
