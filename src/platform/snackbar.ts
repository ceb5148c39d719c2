import { button, element } from './dialog'
import './snackbar.css'

const SHOWN_MS = 12_000

let hide = () => {}

/**
 * Shows the user what the app has done for them, with a button to undo it. The next snackbar replaces this one, and
 * the returned function hides it.
 */
export function showSnackbar(text: string, label: string, onAction: () => void): () => void {
  hide()
  const accept = button('', label, () => {
    box.remove()
    onAction()
  })
  const box = element('div', 'snackbar', text, accept)
  box.setAttribute('role', 'status')
  document.body.append(box)
  setTimeout(() => box.remove(), SHOWN_MS)
  return (hide = () => box.remove())
}
