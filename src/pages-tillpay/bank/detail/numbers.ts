import type { BankCardDetail } from '@/api/tillpay-cards'

/**
 * The numbers of the card, the phone and the identity card. They are masked unless `open` is true, so that nobody can
 * read them over the user's shoulder.
 */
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
