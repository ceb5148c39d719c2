import { ownRecords, type Market } from './market'

interface Step {
  at: number
  take: () => void
}

const MINUTE_MS = 60_000

const ahead = ownRecords((): Step[] => [])

/**
 * Schedules the steps of somebody who has no pages in this app, such as a bank: the first in a minute, the others one
 * minute apart.
 */
export function minuteByMinute(market: Market, ...steps: (() => void)[]): void {
  steps.forEach((take, index) => ahead(market).push({ at: Date.now() + (index + 1) * MINUTE_MS, take }))
}

/** Runs the scheduled steps that are due. Called before each request, so no timer is needed. */
export function catchUp(market: Market): void {
  const steps = ahead(market)
  const due = steps.filter(({ at }) => at <= Date.now()).sort((a, b) => a.at - b.at)
  for (const step of due) steps.splice(steps.indexOf(step), 1)
  for (const { take } of due) take()
}
