import { hastyTapsLeft, SEEING_MS } from '@/platform/hasty-taps'

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** For another tap in the same place: at once it would be taken for that of a hasty finger. */
export const afterTap = () => wait(hastyTapsLeft())

/** The same where something new has come there. */
export const afterRenewal = () => wait(SEEING_MS)
