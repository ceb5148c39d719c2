import { onScopeDispose } from 'vue'
import { confirm, type DialogOptions, toast } from '@/core/ui/feedback'
import { onBeforePageLeave, onBeforePageReset, pageStack, usePage } from '@/platform/pages'

interface OpenForm {
  isSubmitting: () => boolean
  isDirty: () => boolean
  /** Warns that the last submission may have arrived; '' if there is no such doubt. */
  unconfirmedText: () => string
  /** Asks whether to leave the form. Resolves to true if so. */
  ask?: (unconfirmedText: string) => Promise<boolean>
  giveUp: () => void
}

const formsOfPages = new WeakMap<object, OpenForm[]>()

/**
 * Asks before unsent changes are lost. This happens by itself when the user goes back from the page, with one question
 * for all its forms. For other ways out, such as closing a sheet, call the returned function: it resolves to true if
 * the user may leave.
 */
export function useLeaveGuard(form: OpenForm): () => Promise<boolean> {
  const page = usePage()
  const forms = formsOfPages.get(page) ?? []
  formsOfPages.set(page, forms)
  forms.push(form)
  onScopeDispose(() => forms.splice(forms.indexOf(form), 1))

  onBeforePageLeave(() => form !== forms[0] || confirmLeave(forms))
  onBeforePageReset(() => !form.isSubmitting() && !isUnsent(form))
  return () => confirmLeave([form])
}

async function confirmLeave(forms: readonly OpenForm[]): Promise<boolean> {
  if (forms.some(({ isSubmitting }) => isSubmitting())) {
    toast('正在提交，请稍候')
    return false
  }
  const unsent = forms.filter(isUnsent)
  if (!unsent.length) return true
  const { ask = confirmDiscard } = unsent[0]!
  const leaves = await ask([...new Set(unsent.map(({ unconfirmedText }) => unconfirmedText()))].join(''))
  if (leaves) for (const { giveUp } of unsent) giveUp()
  return leaves
}

/**
 * The question to ask before the user switches to another company, if a form has unsent values. These stay stored for
 * the current company.
 */
export function switchQuestion(): DialogOptions | undefined {
  const hasUnsentForm = pageStack().some((page) => formsOfPages.get(page)?.some(isUnsent))
  if (!hasUnsentForm) return undefined
  return {
    title: '切换企业？',
    content: '有内容填了还没有提交，只为当前企业保留一天，切回后可继续填写。',
    confirmText: '切换',
    cancelText: '先不切换',
  }
}

function isUnsent({ isDirty, unconfirmedText }: OpenForm): boolean {
  return isDirty() || unconfirmedText() !== ''
}

export function confirmDiscard(unconfirmedText: string): Promise<boolean> {
  const content = unconfirmedText
    ? `${unconfirmedText}离开后，填写的内容不再保留。`
    : '当前修改还没有保存，返回将丢失。'
  return confirm(content, unconfirmedText ? '先离开？' : '放弃修改？', {
    confirmText: unconfirmedText ? '离开' : '放弃',
    cancelText: '继续编辑',
    danger: true,
  })
}
