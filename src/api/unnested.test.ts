/*
 * Gives `unnested` the same record wrapped in `data` and bare; both must resolve alike.
 */
import { expect, it } from 'vitest'
import { unnested } from './unnested'

it.each([{ data: { captchaRequired: true } }, { captchaRequired: true }])('finds the record in %j', async (answer) => {
  expect(await unnested<{ captchaRequired?: boolean }>(Promise.resolve(answer))).toEqual({ captchaRequired: true })
})
