import { button, element } from './dialog'
import './snackbar.css'

const SHOWN_MS = 12_000

let hide = () => {}

/** Tells what has been done for the user, with a button if he wants it otherwise. The answer takes it away. */
export function showOffer(text: string, label: string, take: () => void): () => void {
  hide()
  const accept = button('', label, () => {
    box.remove()
    take()
  })
  const box = element('div', 'offer', text, accept)
  box.setAttribute('role', 'status')
  document.body.append(box)
  setTimeout(() => box.remove(), SHOWN_MS)
  return (hide = () => box.remove())
}
