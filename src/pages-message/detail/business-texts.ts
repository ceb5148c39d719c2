import type { BusinessRef } from '@/api/messages'
import { BUSINESS_TYPE_LABELS, isBookingMessage } from '@/utils/message-target'

/** Button texts, by the label of the business object. */
const ACTIONS: Readonly<Record<string, string>> = {
  交易订单: '查看订单',
  采购需求: '查看采购单',
  禾田付订单: '查看订单',
  物流运单: '查看运单',
  预约单: '查看预约',
  质量业务: '去质量作业',
}

export function businessLabel(message: BusinessRef): string {
  if (isBookingMessage(message)) return '预约单'
  return BUSINESS_TYPE_LABELS[message.businessType?.toUpperCase() ?? ''] ?? '业务单号'
}

export function businessAction(message: BusinessRef): string {
  return ACTIONS[businessLabel(message)] ?? '查看详情'
}

/** For messages about something that has no page in the app: where to find it on a computer. */
export function desktopHint({ businessType, eventCode }: BusinessRef): string {
  if (businessType === 'WORKFLOW') return '流程审批结果在电脑端（管理端）查看，App 只做通知。'
  if (businessType === 'TILLPAY_BROKER') return '经纪人申请与签约通知请在电脑端「禾田付 → 经纪人管理」查看处理。'
  if (eventCode === 'quality.cert.expiring') {
    return '仪器检定与检测员资质需在电脑端「质量检测 → 配置」里维护（仪器台账 / 人员资质），App 暂不提供录入。'
  }
  return '该消息暂无 App 详情页，请到电脑端（管理端）对应菜单查看。'
}
