/*
 * Runs `wrongSettings` on settings passed in by hand, so that the .env files can't change the
 * outcome.
 */
import { expect, it } from 'vitest'
import { wrongSettings } from './config'

/**
 * Only the two settings that may not be empty. The optional ones pass when absent, because a
 * missing setting is checked as ''.
 */
const good = { VITE_API_URL: 'https://api.example.com', VITE_CLIENT_ID: '0123456789abcdef0123456789abcdef' }

it.each<[settings: Record<string, string>, native: boolean, wrong: string[]]>([
  [good, true, []],
  [{ ...good, VITE_API_URL: '/' }, false, []],
  [{ ...good, VITE_API_URL: '/' }, true, ['VITE_API_URL']], // in the shell, the app's own address has no back end
  [{}, false, ['VITE_API_URL', 'VITE_CLIENT_ID']],
  [{ ...good, VITE_CLIENT_ID: good.VITE_CLIENT_ID.toUpperCase() }, false, ['VITE_CLIENT_ID']],
  [{ ...good, VITE_OSS_BASE: 'oss.example.com' }, false, ['VITE_OSS_BASE']],
  [{ ...good, VITE_GOV_URL: 'javascript:alert(1)' }, false, ['VITE_GOV_URL']],
  [{ ...good, VITE_UPDATE_HOSTS: 'a.example:8443, b.example' }, false, []],
  [{ ...good, VITE_UPDATE_HOSTS: 'https://a.example' }, false, ['VITE_UPDATE_HOSTS']],
])('finds what is wrong in the settings %o, on a phone (%s): %o', (settings, native, wrong) => {
  // The order counts too: names come in the order of `CHECKS`, so VITE_API_URL comes before
  // VITE_CLIENT_ID.
  expect(wrongSettings(native, settings)).toEqual(wrong)
})
