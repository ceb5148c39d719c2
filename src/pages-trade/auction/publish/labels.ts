import type { AuctionMode } from '@/api/auctions'

/**
 * The texts of the form. In an auction, the user sells to the highest bidder; in a tender, they buy from the lowest.
 */
export const LABELS = {
  auction: {
    title: '供方竞拍 · 我要卖',
    about: '供方竞拍（供方拍卖）',
    rule: '你是卖方：出起拍价，买方由低到高加价，出价最高者得（价高者得）。',
    startPrice: '起拍价',
    startPriceHelp: '起始单价，出价从这里往上加；可以定低一点吸引人',
    startPriceShort: '起拍',
    stepPrice: '最小加价幅度',
  },
  tender: {
    title: '需求竞拍 · 我要买',
    about: '需求竞拍（需方招标）',
    rule: '你是买方：出最高限价，卖方由高到低竞价，报价最低者得（价低者得）。',
    startPrice: '最高限价',
    startPriceHelp: '你愿意出的最高单价，卖方报价必须低于它',
    startPriceShort: '限价',
    stepPrice: '最小减价幅度',
  },
} as const satisfies Record<AuctionMode, object>
