import type { InventoryLedgerEntry } from '@/api/inventory'
import { isMovingIn } from '@/domain/inventory'

/** The badge of a movement: the first character of its type, such as 盘 for 盘点, and the tone of the tag. */
export function movementBadge(entry: InventoryLedgerEntry): { sign: string; tone: 'note' | '' | 'go' | 'hot' } {
  const text = entry.bizTypeText ?? ''
  const sign = [...text][0] ?? '记'
  if (text.includes('回')) return { sign, tone: 'note' }
  if (text.includes('盘')) return { sign, tone: '' }
  return { sign, tone: isMovingIn(entry) ? 'go' : 'hot' }
}
