import type { Agreement, AgreementQuery } from '@/api/agreements'
import type { Paging } from '@/core/data/use-paged-list'

type Filter = Omit<AgreementQuery, keyof Paging>

export const AGREEMENT_LIST_TABS = [
  { value: 'all', label: '全部', filter: {} },
  { value: 'todo', label: '待我处理', filter: { queryTodo: true } },
  { value: 'negotiating', label: '协商中', filter: { queryAgreementStatus: 0 } },
  { value: 'signing', label: '待签', filter: { queryAgreementStatus: 1 } },
  { value: 'active', label: '生效中', filter: { queryAgreementStatus: 2 } },
  { value: 'expiring', label: '即将到期', filter: { queryExpireInDays: 30 } },
  { value: 'closed', label: '已结束', filter: { queryAgreementStatusList: '3,4,5,6' } },
] as const satisfies readonly { value: string; label: string; filter: Filter }[]

export type ListTab = (typeof AGREEMENT_LIST_TABS)[number]['value']

export function filterOf(tab: ListTab): Filter {
  return AGREEMENT_LIST_TABS.find(({ value }) => value === tab)!.filter
}

interface Notice {
  text: string
  hint: string
}

export const NO_AGREEMENTS: Notice = {
  text: '暂无长约',
  hint: '在「订单详情」里点「签长约」——长协依附于成交订单发起',
}

export const NONE_UNDER: Readonly<Partial<Record<ListTab, Notice>>> = {
  expiring: { text: '近 30 天没有到期的长协', hint: '合约到期前 30 天会出现在这里，届时记得续签' },
  todo: { text: '没有等你处理的长协', hint: '对方提了条款、或轮到你签署时会出现在这里' },
}

/** What the user has to do about the agreement, such as 待你签; '' if nothing. */
export function todoText({ agreementStatus, pendingMyAccept, mySigned, latestTerm, mine }: Agreement): string {
  if (pendingMyAccept) return '待你应约'
  if (agreementStatus === 1 && mySigned === false) return '待你签'
  if (agreementStatus !== 0 || !latestTerm) return ''
  switch (latestTerm.termStatus) {
    case 0:
      return latestTerm.mine === false ? '待你确认' : ''
    case 1:
      return mine ? '待你定稿' : ''
    case 2:
      return latestTerm.mine ? '待你修改' : ''
  }
  return ''
}

/** The CSS class of the status tag. In lists, only agreements to be signed and active ones are highlighted. */
export function statusTone(status: Agreement['agreementStatus']): string {
  return { 1: 'wait', 2: 'full' }[status] ?? ''
}

/** How much of the agreement is fulfilled, in percent: the length of the progress bar. */
export function filledPart({ fulfillRate }: Agreement): number {
  return Math.min(100, Math.max(0, Number(fulfillRate) || 0))
}
