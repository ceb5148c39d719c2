import type { BankCardDetail } from '@/api/tillpay-cards'

/** Of the card, the phone and the person; hidden from eyes that look over the shoulder, unless they are `open`. */
export function numbersOf(card: Pick<BankCardDetail, 'cardNo' | 'bankPhone' | 'idCard'>, open: boolean) {
  const cardNo = card.cardNo ?? ''
  const bankPhone = card.bankPhone ?? ''
  const idCard = card.idCard ?? ''
  if (open) return { cardNo: cardNo || '-', bankPhone: bankPhone || '-', idCard: idCard || '-' }
  return {
    cardNo: cardNo.length < 10 ? '****' : `**** **** **** ${cardNo.slice(-4)}`,
    bankPhone: bankPhone.length < 7 ? bankPhone || '-' : `${bankPhone.slice(0, 3)}****${bankPhone.slice(-4)}`,
    idCard: idCard.length < 10 ? idCard || '-' : `${idCard.slice(0, 6)}********${idCard.slice(-4)}`,
  }
}
