/*
 * Checks the list of a driver's bookings: how its tabs and filters combine, and where its button
 * for a new booking leads. Both tests sign in before they open the list, each with its own
 * account, whose sample bookings decide what is shown.
 */
import { expect, it } from 'vitest'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import { expectText, tap, textsOnPage } from '../../tests/screen'
import HistoryPage from './booking-my.page.vue'

const { signIn } = startApp({ 'pages-quality/booking-my/index': HistoryPage })

/**
 * A function, so that each poll reads the page anew.
 */
const statuses = () => textsOnPage('article .status')

it('applies tabs and filters, and shows all bookings of the tab again when a filter is removed', async () => {
  signIn(connectDemo('22'), '22')
  await relaunch('/pages-quality/booking-my/index')
  await expect.poll(statuses).toContain('已入场')

  await tap('已结束')
  await expect.poll(statuses).toEqual(['已爽约'])

  await tap('筛选')
  await tap('出场')
  await tap('完成')
  await expectText('没有找到匹配的预约')

  // Removing the filter must keep the tab. If it were reset as well, 已入场 would be back in the
  // list.
  await tap('出场，移除')
  await expect.poll(statuses).toEqual(['已爽约'])
})

it('goes back to the booking form if the user came from there', async () => {
  signIn(connectDemo('12'), '12')
  await relaunch('/pages/index/index')
  await push('/pages-logistics/driver/booking/index')
  await push('/pages-quality/booking-my/index')
  await tap('去预约')
  // The list is gone from the stack and the form is there once, so the button went back instead of
  // opening a second form.
  await expect
    .poll(() => pageStack().map(({ route }) => route))
    .toEqual(['pages/index/index', 'pages-logistics/driver/booking/index'])
})
