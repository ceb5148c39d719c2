import { expect, it } from 'vitest'
import { contentPolicy } from './start-page'

const sourcesOf = (directive: string, settings: Record<string, string>) =>
  contentPolicy(settings)
    .split('; ')
    .find((line) => line.startsWith(`${directive} `))
    ?.split(' ')
    .slice(1)

const settings = {
  VITE_API_URL: 'https://api.example.com/base',
  VITE_OSS_BASE: 'https://oss.example.com',
  VITE_GOV_URL: 'https://gov.example.com/market?from=app',
}

it.each([
  ['default-src', settings, ["'self'"]],
  ['connect-src', settings, ["'self'", 'blob:', 'data:', 'https://api.example.com', 'https://oss.example.com']],
  ['connect-src', { VITE_API_URL: '/', VITE_OSS_BASE: '' }, ["'self'", 'blob:', 'data:']],
  ['frame-src', settings, ['https://oss.example.com', 'https://gov.example.com']],
])('allows in %s only the hosts from the settings', (directive, given, sources) => {
  expect(sourcesOf(directive, given as Record<string, string>)).toEqual(sources)
})
