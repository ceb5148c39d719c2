import type { InjectionKey } from 'vue'

/**
 * The label of the surrounding `form-row`. Controls use it as their accessible name, or as the title of their sheet.
 */
export const rowLabelKey: InjectionKey<() => string> = Symbol('row label')
