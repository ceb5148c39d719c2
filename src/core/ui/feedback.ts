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

// ---- dialogs

export interface DialogOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** Adds a text field that starts with `content`. */
  editable?: boolean
  placeholderText?: string
  maxlength?: number
  /** Makes the confirm button red, for actions that destroy something. */
  danger?: boolean
  /** Whether a tap outside the dialog cancels it, and the back key if the dialog belongs to a page. Default: true. */
  maskClosable?: boolean
  /**
   * For dialogs that open by themselves: waits until the current one has been answered. Otherwise, a new dialog
   * replaces the current one.
   */
  queued?: boolean
}

export interface DialogResult {
  confirm: boolean
  cancel: boolean
  /** What the user has typed, if the dialog is `editable`. */
  content: string
}

export const CANCELLED: DialogResult = { confirm: false, cancel: true, content: '' }

/** Shows dialogs inside a page. */
export interface DialogHost {
  open(options: DialogOptions): Promise<DialogResult>
}

/** The dialog host of the page on screen. */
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

/** Settles when the dialog on screen has been answered. */
let currentDialog: Promise<unknown> | undefined

/** Shows a dialog. Never rejects: if it can't be shown, it counts as cancelled. */
export function modal({
  queued,
  success,
  fail = () => {},
  complete,
  ...options
}: DialogOptions & {
  success?: (result: DialogResult) => void
  fail?: (error: unknown) => void
  complete?: () => void
}): Promise<DialogResult> {
  const answer = queued ? openInTurn(options) : open(options)
  void answer.then(success, fail).finally(complete) // a callback that throws must not change the answer
  return answer.catch(() => CANCELLED)
}

function open(options: DialogOptions): Promise<DialogResult> {
  const answer = findDialogHost()?.open(options) ?? openSystemDialog(options)
  const settled = answer.then(
    () => {},
    () => {},
  )
  currentDialog = settled
  void settled.then(() => {
    if (currentDialog === settled) currentDialog = undefined
  })
  return answer
}

async function openInTurn(options: DialogOptions): Promise<DialogResult> {
  while (currentDialog) await currentDialog
  return open(options)
}

/** Resolves to true only if the user has confirmed. */
export async function confirm(
  content: string,
  title = '提示',
  options: Pick<DialogOptions, 'confirmText' | 'cancelText' | 'danger' | 'queued'> = {},
): Promise<boolean> {
  const answer = await modal({ title, content, ...options })
  return answer.confirm
}

export function dialogTitle(title = '', content = ''): string {
  return title.trim() || (content.trim() ? '' : '提示')
}

let lastSystemDialog: Promise<unknown> = Promise.resolve()

/**
 * Shows a dialog that needs no page, for instance at the start of the app. Each waits until the last one has been
 * answered.
 */
function openSystemDialog({ title = '提示', content = '', ...options }: DialogOptions): Promise<DialogResult> {
  const answer = lastSystemDialog
    .then(() => systemModal({ ...options, title: dialogTitle(title, content), content: content.trim() }))
    .then(({ confirm, cancel, content: typed = '' }) => ({ confirm, cancel, content: typed }))
    .catch(() => CANCELLED)
  lastSystemDialog = answer
  return answer
}
