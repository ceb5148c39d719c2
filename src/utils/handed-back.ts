import { inject, onScopeDispose } from 'vue'
import type { AppEvents } from '@/app-events'
import { off, on } from '@/platform/events'
import { pageStack } from '@/platform/pages'
import { pageFrameKey } from '@/platform/pages/frame'

/**
 * For the setup of a form: takes what a page hands back that was opened from it. The same form may be open twice, and
 * the result is for the one right below that page.
 */
export function onHandedBack<
  Name extends 'address:picked' | 'product-cert:saved' | 'product-desc:saved' | 'my-product:picked',
>(name: Name, take: (result: AppEvents[Name]) => void): void {
  const form = inject(pageFrameKey)
  const listener = (result: AppEvents[Name]) => {
    if (pageStack().at(-2) === form) take(result)
  }
  on(name, listener)
  onScopeDispose(() => off(name, listener))
}
