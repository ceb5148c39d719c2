import { button, element, openDialog } from './dialog'
import './action-sheet.css'

/**
 * Shows a short menu at the bottom of the screen. Resolves to the index of the chosen item, or to null if the user
 * closes the menu.
 */
export async function actionSheet(options: { title?: string; items: readonly string[] }): Promise<number | null> {
  const chosen = await openDialog<number>('action-sheet', options.title || '请选择', (close) => [
    ...(options.title ? [element('h2', '', options.title)] : []),
    element('div', '', ...options.items.map((label, index) => button('', label, () => close(index)))),
    button('cancel', '取消', () => close()),
  ])
  return chosen ?? null
}
