/*
 * Checks that the details of a booking are up to date when the user returns to them from another
 * page. The booking is cancelled directly in the demo market while its certificates are on top, so
 * the app gets no notice of it.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, relaunch } from '@/platform/pages'
import { bookings, cancelBooking } from '../../demo-backend/quality/gate'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import { expectText, tap } from '../../tests/screen'
import BookingCertificates from './booking-cert.page.vue'
import BookingDetail from './booking-detail.page.vue'

const { signIn } = startApp({
  'pages-quality/booking-detail/index': BookingDetail,
  'pages-quality/booking-cert/index': BookingCertificates,
})

it('shows that the booking was cancelled when the user comes back', async () => {
  const demo = connectDemo()
  signIn(demo, '06')
  await relaunch('/pages-quality/booking-detail/index?id=7008')
  await tap(/^入场凭证/)
  // Waits until the certificates are open. Otherwise the booking could be cancelled while the
  // details are still in front, and `back` would have no page to leave.
  await expect.element(page.getByText('点击图片查看原图', { exact: true }).first()).toBeVisible()
  cancelBooking(
    demo.market,
    bookings(demo.market).find(({ bookingId }) => bookingId === 7008)!,
  )
  await back()
  await expectText('已取消')
})
