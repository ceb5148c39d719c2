/*
 * Checks which addresses the web view page may show, which it hands to the system's browser and
 * which it refuses. All cases share one set of settings, and hosts are compared after parsing, so
 * the spelling of a URL does not decide.
 */
import { expect, it } from 'vitest'
import { embeddedPage } from './embedded-page'

/**
 * The store's port is part of its host, so the same name without 8443 is refused below. The empty
 * gov entry stands for a page that is not configured.
 */
const SETTINGS = {
  ownHost: 'app.example.com',
  ossBase: 'https://oss.example.com:8443/market',
  staticUrls: {
    gov: '',
    publicity: 'https://www.example.com/publicity',
    agreement: 'https://app.example.com/agreement.html',
  },
  paymentHosts: ['pay.example.com'],
}

// A case without an address expects the URL back unchanged. The others show what parsing alters:
// double encoding, upper case, the default port 443 and a backslash, which becomes a slash.
it.each([
  { url: 'https://oss.example.com:8443/a.pdf' },
  { url: 'https://www.example.com/other?a=1#b' },
  { url: 'https%3A%2F%2Fwww.example.com%2F%E4%BB%B7%3Fa%3D1', address: 'https://www.example.com/%E4%BB%B7?a=1' },
  { url: 'HTTPS://Pay.Example.COM:443/x', address: 'https://pay.example.com/x', opensOutside: 'payment' },
  {
    url: 'https://pay.example.com\\@other.com/',
    address: 'https://pay.example.com/@other.com/',
    opensOutside: 'payment',
  },
])('shows $url', ({ url, address = url, opensOutside }) => {
  expect(embeddedPage({ url }, SETTINGS)).toEqual({ address, opensOutside })
})

// The host must match as a whole. In several of these, pay.example.com is merely a user name, a
// fragment or the start of a longer host.
it.each([
  'https://oss.example.com/a.pdf',
  'https://oss.example.com:8444/a.pdf',
  'https://app.example.com/uploads/1',
  'https://files.pay.example.com/',
  'https://pay.example.com.other.com/',
  'https://pay.example.com@other.com/',
  'https://other.com\\@pay.example.com/',
  'https://other.com#@pay.example.com/',
  'ftp://pay.example.com/',
  'javascript:alert(1)//pay.example.com/',
  '//pay.example.com/',
  'pay.example.com',
])('refuses %s', (url) => {
  expect(embeddedPage({ url }, SETTINGS)).toMatchObject({ text: '该链接不在允许范围内' })
})

// The name constructor exists on every plain object, so it must not be found among the static
// pages. The cut-off escape %E0%A4%A cannot be decoded and counts as no URL.
it.each([
  { query: { type: 'publicity' }, page: { address: 'https://www.example.com/publicity' } },
  {
    query: { type: 'agreement' },
    page: { address: 'https://app.example.com/agreement.html', opensOutside: 'page' },
  },
  { query: { type: 'gov' }, page: { text: '该内嵌页未配置', hint: expect.stringContaining('type=gov') } },
  { query: { type: 'constructor' }, page: { text: '该内嵌页未配置' } },
  { query: { url: '%E0%A4%A' }, page: { text: '缺少 url 参数' } },
  { query: {}, page: { text: '缺少 url 参数' } },
])('finds the page for $query', ({ query, page }) => {
  expect(embeddedPage(query, SETTINGS)).toMatchObject(page)
})
