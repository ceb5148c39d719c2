import { takeBackKey } from './back-key'
import { rememberFocus } from './focus'
import { skipHastyTap } from './hasty-taps'
import './dialog.css'

type Child = Node | string

export function element<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  className = '',
  ...children: Child[]
): HTMLElementTagNameMap[K] {
  const node = document.createElement(tag)
  node.className = className
  node.append(...children)
  return node
}

export function button(className: string, label: Child, onClick: () => void): HTMLButtonElement {
  const node = element('button', className, label)
  node.type = 'button'
  node.addEventListener('click', onClick)
  return node
}

/**
 * Opens a native `<dialog>` above all pages; the back key closes it. Resolves to what `close` is called with, or to
 * undefined if the user dismisses the dialog. Screen readers read out `label` first.
 */
export function openDialog<T>(
  className: string,
  label: string,
  fill: (close: (result?: T) => void) => Child[],
  { maskClosable = true } = {},
): Promise<T | undefined> {
  return new Promise((resolve) => {
    const dialog = element('dialog')
    dialog.tabIndex = -1
    dialog.ariaLabel = label
    const close = (result?: T) => {
      releaseBackKey()
      skipHastyTap()
      dialog.remove()
      returnFocus()
      resolve(result)
    }
    const dismiss = () => close()
    const returnFocus = rememberFocus()
    const releaseBackKey = takeBackKey(dismiss)

    dialog.append(element('section', className, ...fill(close)))
    dialog.addEventListener('cancel', dismiss)
    dialog.addEventListener('click', ({ target }) => target === dialog && maskClosable && dismiss())
    document.body.append(dialog)
    skipHastyTap()
    dialog.showModal()
    dialog.focus() // else the first button gets the focus and its outline
  })
}
