import type { Attachment } from '@/api/uploads'
import type { LineError } from '@/core/form/line-errors'
import { isPositive, isRequired } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { bookingQtyLabels, QTY_UNIT_LABELS } from '@/domain/quality-const'

// ---- the second step of the form

export type BookingGoodsLine = ReturnType<typeof newGoodsLine>

export function newGoodsLine() {
  return { categoryId: null as Id | null, categoryName: '', planQty: '', planUnitCode: '4' as Id | null }
}

export const BOOKING_UNIT_CHOICES = ['2', '3', '4', '1'].map((code) => ({
  unitId: code,
  unitName: QTY_UNIT_LABELS[code]!,
}))

/** Whether the line is part of the booking. Lines without a category are left out. */
export function isSent({ categoryName }: BookingGoodsLine): boolean {
  return isRequired(categoryName)
}

/** Returns the check for a line of goods: it finds the first error, and the field that has it. */
export function validateGoodsLines(direction: '1' | '2') {
  const { label } = bookingQtyLabels(direction)
  return (
    line: BookingGoodsLine,
    index: number,
    lines: readonly BookingGoodsLine[],
  ): LineError<BookingGoodsLine> | undefined => {
    if (!lines.some(isSent)) return ['categoryId', '请至少填写 1 个品类']
    const hasQuantity = isPositive(line.planQty)
    if (hasQuantity && !isSent(line)) return ['categoryId', `请选择第 ${index + 1} 个品类`]
    if (!hasQuantity && isSent(line)) return ['planQty', `请填写第 ${index + 1} 个品类的${label}`]
  }
}

// ---- certificates for the goods

export interface BookingCertGroup {
  /** One of `CERTIFICATE_TYPES`. */
  certType: string
  files: readonly Attachment[]
}

/**
 * The form starts with the letter of commitment (承诺书) for goods that enter the market. Goods that leave it need no
 * certificates.
 */
export function newCertGroups(direction: '1' | '2'): BookingCertGroup[] {
  return direction === '1' ? [{ certType: '2', files: [] }] : []
}
