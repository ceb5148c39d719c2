import { ownRecords, type Market } from './market'

interface Step {
  at: number
  take: () => void
}

const MINUTE_MS = 60_000

const ahead = ownRecords((): Step[] => [])

/** For those who have no pages in this app, such as a bank: they act by themselves, one step a minute. */
export function minuteByMinute(market: Market, ...steps: (() => void)[]): void {
  steps.forEach((take, index) => ahead(market).push({ at: Date.now() + (index + 1) * MINUTE_MS, take }))
}

/** Takes all steps that are due: whoever asks finds the market as it would be by now. */
export function catchUp(market: Market): void {
  const steps = ahead(market)
  const due = steps.filter(({ at }) => at <= Date.now()).sort((a, b) => a.at - b.at)
  for (const step of due) steps.splice(steps.indexOf(step), 1)
  for (const { take } of due) take()
}
