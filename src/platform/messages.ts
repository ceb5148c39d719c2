import check from '@tabler/icons/outline/check.svg?raw'
import { takeBackKey } from './back-key'
import { button, element, openDialog } from './dialog'
import './messages.css'

const TOAST_MS = 2000

let toastBox: HTMLElement | undefined
let toastTimer: ReturnType<typeof setTimeout>

/** Shows a short message. A new message replaces the one on screen. */
export function toast(options: { title: string; icon?: 'none' | 'success'; duration?: number }): void {
  toastBox ??= statusBox('toast-box')
  toastBox.replaceChildren(options.title)
  if (options.icon === 'success') toastBox.insertAdjacentHTML('afterbegin', check)
  clearTimeout(toastTimer)
  toastTimer = setTimeout(() => toastBox?.replaceChildren(), options.duration ?? TOAST_MS)
}

let loadingMask: HTMLElement | undefined
let releaseBackKey: (() => void) | undefined

/**
 * Shows the loading indicator. There is only one, so another call replaces its text. Until `hideLoading`, the user can
 * neither touch nor leave the page.
 */
export function showLoading(title: string): void {
  loadingMask ??= statusBox('loading-mask')
  releaseBackKey ??= takeBackKey(() => {})
  const progress = element('b')
  progress.ariaHidden = 'true' // screen readers would read out each step
  loadingMask.replaceChildren(element('p', '', element('i'), title, progress))
}

/** Shows a percentage behind the text of the loading indicator. */
export function showProgress(percent: number): void {
  loadingMask?.querySelector('b')?.replaceChildren(`${percent}%`)
}

export function hideLoading(): void {
  loadingMask?.replaceChildren()
  releaseBackKey?.()
  releaseBackKey = undefined
}

/** Screen readers read out what changes in this box. It is invisible while it is empty. */
function statusBox(className: string): HTMLElement {
  const box = element('div', className)
  box.setAttribute('role', 'status')
  document.body.append(box)
  return box
}

export interface SystemModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  editable?: boolean
  placeholderText?: string
  /** Whether a tap beside the dialog cancels it. Default: true. */
  maskClosable?: boolean
}

/** Shows a dialog that needs no page, for instance at the start of the app. */
export async function systemModal({
  title = '',
  content = '',
  showCancel = true,
  confirmText,
  cancelText,
  editable = false,
  placeholderText = '',
  maskClosable,
}: SystemModalOptions): Promise<{ confirm: boolean; cancel: boolean; content?: string }> {
  const field = element('textarea')
  field.value = content
  field.placeholder = placeholderText

  const confirm = await openDialog<boolean>(
    'system-modal',
    `${title} ${content}`,
    (close) => [
      element('h2', '', title),
      editable ? field : element('p', '', content),
      element(
        'footer',
        '',
        ...(showCancel ? [button('button', cancelText || '取消', () => close(false))] : []),
        button('button primary', confirmText || '确定', () => close(true)),
      ),
    ],
    { maskClosable },
  )
  return { confirm: Boolean(confirm), cancel: !confirm, content: editable ? field.value : '' }
}
