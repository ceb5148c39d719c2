/*
 * Checks which page `landingFor` opens for both forms of QR code link, and that other links give
 * ''.
 */
import { expect, it } from 'vitest'
import { landingFor } from './routes'

/**
 * The encoded address without its query, so the link with `?from=scan` leads to the same page as
 * the one without.
 */
const WHOLE = 'https%3A%2F%2Fm.example.com%2Fq%2Ftrade.order%2Fabc-123'

it.each([
  { link: 'https://m.example.com/q/trade.order/abc-123', page: `/pages-qrcode/index?q=${WHOLE}` },
  { link: 'https://m.example.com/q/trade.order/abc-123?from=scan', page: `/pages-qrcode/index?q=${WHOLE}` },
  {
    link: 'https://m.example.com/?type=trade.order&token=abc-123',
    page: '/pages-qrcode/index?type=trade.order&token=abc-123',
  },
  { link: `https://m.example.com?q=${WHOLE}`, page: `/pages-qrcode/index?q=${WHOLE}` },
  { link: 'https://m.example.com/?as=01', page: '' },
  { link: 'https://m.example.com/#/pages-trade/order/detail?token=1', page: '' },
  { link: 'fengyuwan://pay?token=abc-123', page: '' },
])('$link opens "$page"', ({ link, page }) => {
  expect(landingFor(link)).toBe(page)
})
