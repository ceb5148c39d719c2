import { DRIVER_WAYBILL_TABS, MERCHANT_WAYBILL_TABS, type WaybillListTab } from '@/domain/logistics-const'

export type WaybillSide = 'merchant' | 'driver'

interface SideTexts {
  tabs: readonly WaybillListTab[]
  placeholder: string
  emptyHint: string
  /** For waybills that are settled monthly. */
  monthly: {
    /** Title of a bill. The name of the month is shown before it. */
    bill: string
    tag: string
    sum: string
    undated: string
    /** Shown at each waybill. */
    mark: string
    emptyText: string
    emptyHint: string
  }
}

/** How the lists of shippers and drivers differ. */
export const SIDES: Readonly<Record<WaybillSide, SideTexts>> = {
  merchant: {
    tabs: MERCHANT_WAYBILL_TABS,
    placeholder: '搜索货品名 / 运单号 / 地点 / 司机',
    emptyHint: '您的货源运输需求将显示在这里',
    monthly: {
      bill: '账单汇总',
      tag: '月结账单',
      sum: '月结应付',
      undated: '未知月份',
      mark: '月结已扣 · 已计入企业月结账单',
      emptyText: '暂无月结单记录',
      emptyHint: '选择「月结支付」结算的运单将在此按月汇总归档',
    },
  },
  driver: {
    tabs: DRIVER_WAYBILL_TABS,
    placeholder: '搜索货品名 / 运单号 / 地点 / 商户',
    emptyHint: '',
    monthly: {
      bill: '运费月结账单',
      tag: '月结汇总',
      sum: '月结应收',
      undated: '未知账期',
      mark: '已月结支付',
      emptyText: '暂无月结运单',
      emptyHint: '商户选择“月结支付”的运单将在此按月汇总显示',
    },
  },
}
