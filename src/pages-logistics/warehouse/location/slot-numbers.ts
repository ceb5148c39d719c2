/*
 * Provides the rules and the preview for creating a range of slots at once.
 */
import type { ValidationRules } from '@/core/form/validators'

interface SlotNumbers {
  from: string
  to: string
}

const msg = '号数需从 1 开始且结束号不小于起始号'

/**
 * Compares numbers, not strings: as text, "10" would come before "9".
 */
export const SLOT_NUMBER_RULES: ValidationRules<SlotNumbers> = {
  from: [{ test: (from) => Number(from) >= 1, msg }],
  to: [{ test: (to, { from }) => Number(to) >= Number(from), msg }],
}

/** The names of the first and the last slot: 12-1、12-10 */
export function slotRangeText(roomNo: string | null | undefined, { from, to }: SlotNumbers): string {
  // An empty end repeats the start: "2" and "" give 12-2、12-2.
  return [from || '1', to || from || '1'].map((number) => `${roomNo ?? ''}-${number}`).join('、')
}
