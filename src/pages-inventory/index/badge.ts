import type { InventoryLedgerEntry } from '@/api/inventory'
import { isMovingIn } from '@/domain/inventory'

/** The first sign of what has happened, and its colour. */
export function movementBadge(entry: InventoryLedgerEntry): { sign: string; tone: 'note' | '' | 'go' | 'hot' } {
  const text = entry.bizTypeText ?? ''
  const sign = [...text][0] ?? '记'
  if (text.includes('回')) return { sign, tone: 'note' }
  if (text.includes('盘')) return { sign, tone: '' }
  return { sign, tone: isMovingIn(entry) ? 'go' : 'hot' }
}
