import { platform } from '@/platform/shell'

/** Lengths follow the screen's width, and larger texts would not fit. */
const LARGEST = 1.15

/** Texts grow as the user has told his phone: iPhones tell it by a font of their own, all others by "medium". */
export function followTextSize(): void {
  const probe = document.createElement('i')
  probe.style.fontSize = 'medium'
  probe.style.font = '-apple-system-body'
  document.body.append(probe)
  const scale = parseFloat(getComputedStyle(probe).fontSize) / (platform === 'ios' ? 17 : 16)
  probe.remove()
  document.documentElement.style.setProperty('--text-scale', `${Math.min(Math.max(scale, 1), LARGEST)}`)
}
