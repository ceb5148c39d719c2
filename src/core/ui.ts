import { hideLoading as endLoading, showLoading, toast as showToast, systemModal } from '@/platform/messages'

export function toast(text: string | null | undefined, duration = 1800): void {
  showToast({ title: text ?? '', icon: 'none', duration })
}

export function toastOk(text = '操作成功', duration = 1500): void {
  showToast({ title: text, icon: 'success', duration })
}

export function loading(text = '加载中'): void {
  showLoading(text)
}

export function hideLoading(): void {
  endLoading()
}

// ---- questions and notices

export interface DialogOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** Adds a text field; it starts with the content. */
  editable?: boolean
  placeholderText?: string
  maxlength?: number
  /** The confirm button destroys something: it is red. */
  danger?: boolean
  /** Whether a tap beside the dialog cancels it; it does unless told otherwise. */
  maskClosable?: boolean
}

export interface DialogResult {
  confirm: boolean
  cancel: boolean
  /** What was typed. */
  content: string
}

export const CANCELLED: DialogResult = { confirm: false, cancel: true, content: '' }

/** Shows dialogs inside a page. */
export interface DialogHost {
  open(options: DialogOptions): Promise<DialogResult>
}

/** That of the page on screen. */
let currentHost: DialogHost | undefined

export function registerDialogHost(host: DialogHost): void {
  currentHost = host
}

export function unregisterDialogHost(host: DialogHost): void {
  if (currentHost === host) currentHost = undefined
}

export function findDialogHost(): DialogHost | undefined {
  return currentHost
}

/** Never rejects: what could not be shown counts as cancelled. */
export function modal({
  success,
  fail = () => {},
  complete,
  ...options
}: DialogOptions & {
  success?: (result: DialogResult) => void
  fail?: (error: unknown) => void
  complete?: () => void
}): Promise<DialogResult> {
  const answer = findDialogHost()?.open(options) ?? openSystemDialog(options)
  void answer.then(success, fail).finally(complete) // aside, so that one that throws does not harm the answer
  return answer.catch(() => CANCELLED)
}

/** Resolves true only when the user has confirmed. */
export async function confirm(
  content: string,
  title = '提示',
  { confirmText, cancelText, danger }: Pick<DialogOptions, 'confirmText' | 'cancelText' | 'danger'> = {},
): Promise<boolean> {
  const answer = await modal({ title, content, confirmText, cancelText, danger })
  return answer.confirm
}

export function dialogTitle(title = '', content = ''): string {
  return title.trim() || (content.trim() ? '' : '提示')
}

let lastSystemDialog: Promise<unknown> = Promise.resolve()

/** For a moment without a page, such as the start. One after the other: the system has no place for two. */
function openSystemDialog({ title = '提示', content = '', ...options }: DialogOptions): Promise<DialogResult> {
  const answer = lastSystemDialog
    .then(() => systemModal({ ...options, title: dialogTitle(title, content), content: content.trim() }))
    .then(({ confirm, cancel, content: typed = '' }) => ({ confirm, cancel, content: typed }))
    .catch(() => CANCELLED)
  lastSystemDialog = answer
  return answer
}
