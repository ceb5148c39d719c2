import type { Plugin } from 'vite'
import app from '../package.json' with { type: 'json' }

/** The version as a number that grows with each release: 1002003 for version 1.2.3. */
export const VERSION_CODE = app.version.split('.').reduce((code, part) => code * 1000 + Number(part), 0)

type Settings = Record<string, string | undefined>

/** Fills in the parts of index.html that depend on the deployment and the build. */
export function startPage(): Plugin {
  let settings: Settings = {}
  return {
    name: 'start-page',
    configResolved(config) {
      settings = config.env
    },
    transformIndexHtml: {
      order: 'post',
      handler: (html) =>
        stylesLast(html.replace('%CONTENT_POLICY%', contentPolicy(settings)).replace('%VERSION%', `${VERSION_CODE}`)),
    },
  }
}

/**
 * Moves the style sheets to the end of the body, where they don't delay the splash of index.html. Later,
 * `putFirstSheetFirst` moves them into the head.
 */
function stylesLast(html: string): string {
  const links = html.match(/ *<link rel="stylesheet".*>\n/g) ?? []
  return html
    .replaceAll('<link rel="stylesheet"', '<link rel="preload" as="style"')
    .replace('  </body>', `${links.join('')}  </body>`)
}

const EMBEDDED_PAGES = ['VITE_AGREEMENT_URL', 'VITE_PRIVACY_URL', 'VITE_GOV_URL', 'VITE_PUBLICITY_URL']

/**
 * The Content-Security-Policy of the app. Scripts come from the app only, data from the back end and the object store,
 * embedded pages from the hosts in the settings.
 */
export function contentPolicy(settings: Settings): string {
  const origin = (name: string) => /^https?:\/\/[^/]+/i.exec(settings[name]?.trim() ?? '')?.[0] ?? ''
  const api = origin('VITE_API_URL')
  const store = origin('VITE_OSS_BASE')

  const sources = {
    'default-src': ["'self'"],
    'connect-src': ["'self'", 'blob:', 'data:', api, store],
    'font-src': ["'self'", 'data:', store],
    // The pictures of goods, shops and notices may come from any host.
    'img-src': ["'self'", 'blob:', 'data:', 'https:', api],
    'media-src': ["'self'", 'blob:', 'https:', api],
    'frame-src': [store, ...EMBEDDED_PAGES.map(origin)],
    'style-src': ["'self'", "'unsafe-inline'"], // index.html, notices and agreements contain styles
    'object-src': ["'none'"],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
  }
  return Object.entries(sources)
    .map(([directive, allowed]) => [directive, ...new Set(allowed.filter(Boolean))].join(' '))
    .join('; ')
}
