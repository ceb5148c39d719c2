import { inject, type InjectionKey, onScopeDispose, provide } from 'vue'

/**
 * Returns false while the control's value can't be sent, for instance because an upload is running or has failed. The
 * user then sees why.
 */
type IsReady = () => boolean

const controlsKey: InjectionKey<Set<IsReady>> = Symbol('form controls')

/** For forms: returns a function that checks all controls inside the form. Call this before sending. */
export function useControlChecks(): IsReady {
  const controls = new Set<IsReady>()
  provide(controlsKey, controls)
  return () => [...controls].every((isReady) => isReady())
}

/**
 * For controls whose value may be incomplete, such as a picture that could not be uploaded. The form is not sent until
 * `isReady` returns true.
 */
export function useSubmitCheck(isReady: IsReady): void {
  const controls = inject(controlsKey, undefined)
  controls?.add(isReady)
  onScopeDispose(() => controls?.delete(isReady))
}
