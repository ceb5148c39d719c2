import type { InjectionKey } from 'vue'

/** What the row of a control asks for. */
export const rowLabelKey: InjectionKey<() => string> = Symbol('row label')
