import type { DiyItem } from '@/api/diy'

/** The layout of the statistics page until the back end has sent one. */
export const BUILT_IN_LAYOUT: readonly DiyItem[] = [
  { type: 'statFilter', params: { tag: '管理员视角', showDeadline: true }, style: { mode: 'chips' } },
  {
    type: 'statKpi',
    params: { orderLabel: '区间订单数量', freightLabel: '区间运费(协议价)', showDelta: true },
  },
  { type: 'statMetrics' },
  { type: 'statTrend', params: { title: '当日分时运单流水走势' }, style: { mode: 'bar' } },
  { type: 'statSettle', params: { title: '区间结算方式分布' }, style: { mode: 'donut' } },
  { type: 'statScene', params: { title: '业务构成' }, style: { mode: 'bar' } },
  { type: 'statMerchantTop', params: { title: '商户发运流水Top5', limit: 5 } },
  { type: 'statDriverTop', params: { title: '司机接单Top5', limit: 5 } },
]
