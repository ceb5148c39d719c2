import { inject, type InjectionKey, onScopeDispose, provide } from 'vue'

/** Whether a control can give the form all that the user has given it. If not, it tells him. */
type IsReady = () => boolean

const controlsKey: InjectionKey<Set<IsReady>> = Symbol('form controls')

/** For a form: asks the controls inside it, before it is sent. */
export function useControls(): IsReady {
  const controls = new Set<IsReady>()
  provide(controlsKey, controls)
  return () => [...controls].every((isReady) => isReady())
}

/** For a control that may hold what its value lacks, such as a picture that was lost on its way. */
export function useReadiness(isReady: IsReady): void {
  const controls = inject(controlsKey, undefined)
  controls?.add(isReady)
  onScopeDispose(() => controls?.delete(isReady))
}
