import { perMarket, type Market } from './market'

interface Step {
  at: number
  run: () => void
}

const MINUTE_MS = 60_000

const scheduledSteps = perMarket((): Step[] => [])

/**
 * Schedules the steps of somebody who has no pages in this app, such as a bank: the first in a minute, the others one
 * minute apart.
 */
export function scheduleSteps(market: Market, ...steps: (() => void)[]): void {
  steps.forEach((run, index) => scheduledSteps(market).push({ at: Date.now() + (index + 1) * MINUTE_MS, run }))
}

/** Runs the scheduled steps that are due. Called before each request, so no timer is needed. */
export function runDueSteps(market: Market): void {
  const steps = scheduledSteps(market)
  const due = steps.filter(({ at }) => at <= Date.now()).sort((a, b) => a.at - b.at)
  for (const step of due) steps.splice(steps.indexOf(step), 1)
  for (const { run } of due) run()
}
