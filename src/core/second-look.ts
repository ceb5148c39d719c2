import type { LoadedRecord } from '@/core/record'
import { modal } from '@/core/ui'

/**
 * For somebody about to agree to a price that the other side can change: reads the record again, and answers whether
 * it still says what he has seen. `factsOf` names what counts. Else he is told what has changed, and taps once more:
 * `if (await secondLook(order, dealFacts)) await confirmOrder(id)`.
 */
export async function secondLook<T>(
  record: LoadedRecord<T, unknown>,
  factsOf: (value: T) => Readonly<Record<string, string>>,
): Promise<boolean> {
  const seen = record.value && factsOf(record.value)
  do await record.load()
  while (record.state === 'loading') // overtaken by another load, whose answer is not here yet
  if (record.state === 'failed' || !seen || !record.value) return false

  const changes = Object.entries(factsOf(record.value)).filter(([name, text]) => text !== seen[name])
  if (!changes.length) return true
  const content = changes.map(([name, text]) => `${name}：${seen[name] || '—'} → ${text || '—'}`).join('\n')
  void modal({ title: '对方刚修改过，请核对', content, showCancel: false, confirmText: '知道了' })
  return false
}
