/*
 * Defines the shape of orders and supplies the sample orders and incomes, along with helpers for
 * lines, codes and totals that live orders use too. `orders` and `incomes` are built for each
 * market through perMarket, and incomes are computed from the orders so that the balances come out
 * as planned. Prices go in as yuan per kilogram and are kept as whole fen from lineOf onwards.
 * Sample times are offsets such as '-1d 06:20' or '-35m'.
 */
import type { TillpayOrderItem } from '@/api/tillpay-orders'
import { multiplyPrice } from '@/domain/money'
import { INVOICE_STATUS, ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import { perMarket, type Market } from '../market'
import { storeDocument, storePicture } from './seed-qualifications'

/**
 * Three statuses run side by side: a paid order stays CONFIRMED while its invoice is under way and
 * becomes COMPLETED afterwards.
 */
export interface Order {
  id: number
  partnerOrderNo: string
  brokerUserId: number
  merchantTenantCode: string
  farmerUserId: number
  /** How the weight was entered. 1: by a smart scale, 2: by hand. */
  recordMethod: number
  /**
   * Compared as text when orders are sorted, so its format has to sort by time.
   */
  purchaseTime: string
  transactionLocation: string
  remark?: string
  items: Line[]
  fileIds: string[]
  /** Whether the farmer has to be signed in to download the files. */
  areFilesGuarded?: boolean
  orderStatus: number
  payStatus: number
  /** undefined until the order is paid. */
  invoiceStatus?: number
  invoiceNo?: string
  /**
   * Cleared when the order is changed after the rejection.
   */
  rejectReason?: string
  /**
   * Cleared when the payment is tried again.
   */
  payFailReason?: string
  /** When the broker has paid. */
  payTime?: string
  /**
   * Since when the order has been waiting for its next automatic step, such as the payment. undefined if there is none.
   */
  waitsSince?: string
}

/** Prices and amounts in fen. */
export type Line = { [Field in keyof TillpayOrderItem]-?: NonNullable<TillpayOrderItem[Field]> } & { id: number }

/** Creates a line of an order. `price` is in yuan per kilogram, as brokers enter it. */
export function lineOf({ varieties }: Market, id: number, categoryId: number, quantity: number, price: number): Line {
  // The variety must exist. contentOf makes sure of that for orders that brokers enter.
  const { name } = varieties.find((variety) => variety.categoryId === categoryId)!
  // Rounding removes floating-point remainders: 2.3 * 100 is 229.99999999999997 and becomes 230.
  // The amount comes from the entered price, not from the rounded unitPrice. 120 kg at 2.4 yuan
  // give a unitPrice of 240 and an amount of 28800.
  return {
    id,
    productCode: productCode(categoryId),
    productName: name,
    unit: 'kg',
    quantity,
    unitPrice: Math.round(price * 100),
    amount: Math.round(multiplyPrice(price, quantity) * 100),
  }
}

/**
 * contentOf finds varieties by comparing this code, so orders and the product list must both take
 * it from here.
 */
export function productCode(categoryId: number): string {
  return `SP${categoryId}`
}

/**
 * Adds amounts that are already rounded, so the total equals the sum of the lines shown. Order
 * 9402 gives 49444 + 17976 + 17781 = 85201 fen.
 */
export function totalOf({ items }: Order): number {
  return items.reduce((sum, { amount }) => sum + amount, 0)
}

/**
 * Two lines read like "菠菜 120kg，草莓 30kg".
 */
export function goodsText(items: readonly Line[]): string {
  return items.map(({ productName, quantity, unit }) => `${productName} ${quantity}${unit}`).join('，')
}

const SPINACH = 10010103
const STRAWBERRIES = 10020301

type Goods = [categoryId: number, quantity: number, price: number]

export const orders = perMarket((market): Order[] => {
  // Ids follow the position in the list below, from 9401 on. Tours and expected results name some
  // of them, so new samples belong at the end.
  let count = 0

  function order(goods: readonly Goods[], purchaseTime: string, state: Partial<Order>): Order {
    const id = 9401 + count++
    // Takes the day offset for the order number: '-1d 06:20' gives -1 and so HT{-1}9402, while
    // '-35m' has no days and gives 0.
    const day = /^-\d+(?=d)/.exec(purchaseTime)?.[0] ?? 0
    // Line ids are the order id times ten plus the index, such as 94020 to 94022, and stay unique
    // with up to ten lines. `state` comes last so that it can override the defaults.
    return {
      id,
      partnerOrderNo: `HT{${day}}${id}`,
      brokerUserId: 104,
      merchantTenantCode: '100102',
      farmerUserId: 103,
      recordMethod: 2,
      purchaseTime,
      transactionLocation: '河北省保定市徐水区北屿村村东大棚',
      items: goods.map(([categoryId, quantity, price], index) =>
        lineOf(market, 10 * id + index, categoryId, quantity, price),
      ),
      fileIds: [],
      orderStatus: ORDER_STATUS.CONFIRMED,
      payStatus: PAY_STATUS.OPEN,
      ...state,
    }
  }

  // The invoice number uses `count` before order() raises it, so it ends in the id that this order
  // is about to get: day 5 becomes 2613{-5}9410.
  function paid(goods: Goods, day: number, state: Partial<Order> = {}): Order {
    return order([goods], `-${day}d 05:40`, {
      orderStatus: ORDER_STATUS.COMPLETED,
      payStatus: PAY_STATUS.PAID,
      payTime: `-${day}d 17:30`,
      invoiceStatus: INVOICE_STATUS.ISSUED,
      invoiceNo: `2613{-${day}}${9401 + count}`,
      ...state,
    })
  }

  const { DRAFT, REJECTED, SUBMITTED, CONFIRMED, CLOSED } = ORDER_STATUS
  const ofOtherBroker = { brokerUserId: 133, merchantTenantCode: '100103' }
  return [
    order([[SPINACH, 120, 2.4]], '-35m', { orderStatus: DRAFT, remark: '等称完最后两筐' }),
    order(
      [
        [SPINACH, 210.4, 2.35],
        [10010104, 85.6, 2.1],
        [10010105, 142.25, 1.25],
      ],
      '-1d 06:20',
      {
        orderStatus: REJECTED,
        recordMethod: 1,
        rejectReason: '油麦菜少记了 20 公斤，请核对磅单',
        fileIds: [storePicture(market, '磅单照片.jpg', '94021'), storeDocument(market, '磅单', '94022')],
        areFilesGuarded: true,
      },
    ),
    order([[SPINACH, 286.5, 2.35]], '-50m', {
      orderStatus: SUBMITTED,
      fileIds: [storePicture(market, '装车照片.jpg', '94031'), storeDocument(market, '收购凭证', '94032')],
    }),
    order([[STRAWBERRIES, 42.6, 15.5]], '-1d 06:50', { orderStatus: CONFIRMED }),
    order([[SPINACH, 96, 2.3]], '-2d 06:10', {
      payStatus: PAY_STATUS.FAILED,
      payFailReason: '支付失败：收款银行系统维护，请稍后重新支付',
    }),
    order([[SPINACH, 188.2, 2.3]], '-1d 05:30', {
      payStatus: PAY_STATUS.UNDER_WAY,
      payTime: '-10m',
      waitsSince: '+60m',
    }),
    order([[STRAWBERRIES, 30, 15]], '-2d 05:50', {
      payStatus: PAY_STATUS.PAID,
      payTime: '-2d 16:00',
      invoiceStatus: INVOICE_STATUS.UNDER_WAY,
      waitsSince: '+60m',
    }),
    order([[SPINACH, 240, 2.25]], '-3d 05:45', {
      payStatus: PAY_STATUS.PAID,
      payTime: '-3d 16:20',
      invoiceStatus: INVOICE_STATUS.FAILED,
    }),
    order([[SPINACH, 60, 2.2]], '-4d 06:00', { orderStatus: CLOSED }),
    ...[5, 6, 8, 9, 11, 13, 16, 18, 21, 24, 28, 33].map((day) => paid([SPINACH, 150 + 12.5 * (day % 7), 2.2], day)),
    paid([STRAWBERRIES, 55.5, 14.8], 12, ofOtherBroker),
    paid([STRAWBERRIES, 48, 14.5], 26, ofOtherBroker),
    order([[SPINACH, 75.5, 2.35]], '-1d 07:10', { orderStatus: CONFIRMED }),
  ]
})

/** Money that a broker has received, in fen. `flowType`: 1 充值, 3 入账, 4 商户转账. */
interface Income {
  userId: number
  flowNo: string
  flowTime: string
  flowType: number
  amount: number
}

/** The available balance of broker 104 when the back end starts, in fen. */
const START_BALANCE = 500_000

export const incomes = perMarket((market): Income[] => {
  // Goes by payTime and not by payStatus, so the payment still under way is included. That keeps
  // START_BALANCE available after the amount is frozen.
  const spentBy = (broker: number) =>
    orders(market)
      .filter(({ brokerUserId, payTime }) => brokerUserId === broker && payTime)
      .reduce((sum, order) => sum + totalOf(order), 0)
  const [deposit, commission] = [200_000, 26_850]
  // The first transfer covers what broker 104 has spent plus 500000 - 200000 - 26850 = 273150 fen,
  // and the later two incomes bring the rest. Its date lies before the oldest payment, 33 days
  // back, so the running balance never drops below zero. Broker 133 receives just what was spent
  // and ends at 0.
  return [
    {
      userId: 104,
      flowNo: 'LS{-40}01',
      flowTime: '-40d 10:15',
      flowType: 4,
      amount: spentBy(104) + START_BALANCE - deposit - commission,
    },
    { userId: 104, flowNo: 'LS{-30}02', flowTime: '-30d 09:20', flowType: 3, amount: commission },
    { userId: 104, flowNo: 'LS{-7}03', flowTime: '-7d 11:05', flowType: 1, amount: deposit },
    { userId: 133, flowNo: 'LS{-40}04', flowTime: '-40d 10:20', flowType: 4, amount: spentBy(133) },
  ]
})
