/*
 * Compares the types in `widgetFiles` with the widget definitions that have no `component`, so
 * neither a missing nor a surplus entry goes unnoticed.
 */
import { expect, it } from 'vitest'
import type { DiyWidget } from './registry'
import { widgetFiles } from './widget-files'

it('lists the file of every widget that is not loaded with the app', () => {
  const widgets = Object.values(import.meta.glob<DiyWidget>('./widgets/*.ts', { eager: true, import: 'default' }))
  const fetched = widgets.filter(({ component }) => !component).map(({ type }) => type)
  expect(Object.keys(widgetFiles).sort()).toEqual(fetched.sort())
})
