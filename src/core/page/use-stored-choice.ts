import { type Ref, ref, watch } from 'vue'
import { getStored, setStored } from '@/platform/storage'
import type { StoredKey, StoredValues } from '@/stored-keys'

/**
 * A choice among `values` that the phone remembers, such as the last tab. Default: the first value.
 * `reactive({ tab: useStoredChoice('…_tab', keys) })`
 */
export function useStoredChoice<K extends StoredKey, V extends StoredValues[K]>(key: K, values: readonly V[]): Ref<V> {
  const stored = getStored(key)
  const choice = ref(values.find((value) => value === stored) ?? values[0]) as Ref<V>
  watch(choice, () => setStored(key, choice.value))
  return choice
}
