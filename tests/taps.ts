import { hastyTapsLeft, SEEING_MS } from '@/platform/hasty-taps'

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Wait for this before you tap the same place again: the app ignores a second tap that follows at once. */
export const afterTap = () => wait(hastyTapsLeft())

/** Wait for this before you tap where something has been refreshed: the app gives users a moment to notice it. */
export const afterRenewal = () => wait(SEEING_MS)
