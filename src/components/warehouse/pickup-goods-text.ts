/*
 * Joins an appointment's goods into one text with name, quantity and unit, leaving out items that
 * have no name.
 */
import type { WarehouseAppointment } from '@/api/warehouse-appointments'
import { formatWhQty } from '@/domain/warehouse'

/** 皇冠梨 2000斤; '' if the appointment names no goods. */
export function pickupGoodsText({ items }: WarehouseAppointment): string {
  const named = (items ?? []).filter(({ cargoName }) => cargoName)
  return named
    .map(({ cargoName, expectQuantity, unitName }) => `${cargoName} ${formatWhQty(expectQuantity)}${unitName ?? ''}`)
    .join('、')
}
