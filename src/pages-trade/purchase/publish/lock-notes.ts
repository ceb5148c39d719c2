/*
 * Picks the title and hint for a demand that can't be edited by its status, with a general title
 * and the expiry hint for a status that has no entry.
 */
import { PURCHASE_STATUS } from '@/domain/purchase-const'

const OVER = '过期后不能再改。还想收这批货，回列表重新发一条就行。'

const NOTES: Readonly<Record<number, { title: string; hint: string }>> = {
  [PURCHASE_STATUS.OPEN]: {
    title: '正在公示，内容不能改',
    hint: '已经有供应商在报价，改条款会让他们白报一遍。要调整，先回列表把这条关闭，再重新发布。',
  },
  [PURCHASE_STATUS.PARTLY_DEALT]: {
    title: '已经有成交，内容不能改',
    hint: '部分成交后条款要跟已成交那部分一致，不能再改。要调整，先回列表把这条关闭，再重新发布。',
  },
  [PURCHASE_STATUS.DEALT]: {
    title: '已经成交，内容不能改',
    hint: '成交后的单据不能改。还想收货，回列表重新发一条就行。',
  },
  [PURCHASE_STATUS.EXPIRED]: { title: '这条需求已过期', hint: OVER },
}

/** Why a demand can no longer be changed, and what to do instead. */
export function lockNoteOf(status?: number | null) {
  // An undefined status becomes NaN, which matches no entry.
  return NOTES[Number(status)] ?? { title: '内容不能改', hint: OVER }
}
