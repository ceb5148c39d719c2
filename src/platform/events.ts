import type { AppEvents } from '@/app-events'

type Listener<K extends keyof AppEvents> = (payload: AppEvents[K]) => void

const listeners = new Map<keyof AppEvents, Set<Listener<never>>>()

export function on<K extends keyof AppEvents>(name: K, listener: Listener<K>): void {
  if (!listeners.has(name)) listeners.set(name, new Set())
  listeners.get(name)?.add(listener)
}

export function off<K extends keyof AppEvents>(name: K, listener: Listener<K>): void {
  listeners.get(name)?.delete(listener)
}

/** Calls the listeners at once, in the order of their subscription. One that throws does not stop the others. */
export function emit<K extends keyof AppEvents>(
  name: K,
  ...[payload]: AppEvents[K] extends undefined ? [] : [AppEvents[K]]
): void {
  for (const listener of [...(listeners.get(name) ?? [])]) {
    try {
      ;(listener as Listener<K>)(payload as AppEvents[K])
    } catch (error) {
      console.warn(`[events] ${name}：`, error)
    }
  }
}
