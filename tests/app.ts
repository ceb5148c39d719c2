import { beforeEach } from 'vitest'
import { app } from '@/app/create-app'
import { on } from '@/platform/events'
import { toast } from '@/platform/messages'
import { pageStack } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { storedSession } from '../demo-backend/sign-in-as'
import type { connectDemo } from './demo'
import { pages } from './load-page'

/** Renders the app with the given pages. All others only show their route. */
export function startApp(ownPages: typeof pages) {
  Object.assign(pages, ownPages)
  app.mount(document.body.appendChild(document.createElement('div')))
  const user = useUserStore()
  on('fyw:auth:expired', user.clear)
  beforeEach(() => toast({ title: '' })) // else a test could take the previous one's message for its own

  /** Signs out the current user, and signs in the account whose phone number ends in these two digits. */
  function signIn({ market }: ReturnType<typeof connectDemo>, account: string) {
    user.clear()
    user.setAuth(storedSession(market, account, location.origin))
  }

  return { user, signIn }
}

/** The full addresses of all open pages, from bottom to top. `currentPagePath` returns only the one on top. */
export const openPagePaths = () => pageStack().map(({ fullPath }) => fullPath)
