/*
 * Sets up the booking page for browser tests, with a fresh demo back end for each call of `open`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { frames } from '@/platform/pages/frames'
import { tellPage } from '@/platform/pages/frame'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { bookings } from '../../../demo-backend/quality/gate'
import BookingPage from './index.vue'

const PAGE = '/pages-logistics/driver/booking/index'

vi.mock('@/app/load-page', () => import('../../../tests/load-page'))
const { signIn } = startApp({ 'pages-logistics/driver/booking/index': BookingPage })

let demo: ReturnType<typeof connectDemo>

/**
 * Replaces the shared `demo`, so use that variable after this call. `query` is appended as it is
 * and must bring its own question mark.
 */
async function open(account: string, query = '') {
  demo = connectDemo()
  signIn(demo, account)
  await relaunch('/pages/index/index')
  await push(`${PAGE}${query}`)
}
