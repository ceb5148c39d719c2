/*
 * Checks which type a new certificate starts with, and when its name follows a change of type.
 */
import { expect, it } from 'vitest'
import { nameFor, newCert } from './cert-rules'

const types = ['产地证明', '农残检测报告', '内部质检报告', '外部质检报告'].map((label, index) => ({
  value: index + 1,
  label,
}))

it.each([
  { known: 4, usual: '外部质检报告' },
  { known: 3, usual: '内部质检报告' },
  { known: 2, usual: '农残检测报告' },
  { known: 1, usual: '产地证明' },
  { known: 0, usual: '' },
])('with $known types to choose from, makes a new certificate a "$usual"', ({ known, usual }) => {
  // Each case drops the last type, which was the preferred one in the case before.
  expect(newCert(types.slice(0, known)).certName).toBe(usual)
})

it.each([
  { certName: '', name: '内部质检报告' },
  { certName: '产地证明', name: '内部质检报告' },
  { certName: '产地证明（10月）', name: '产地证明（10月）' },
])('turns the name "$certName" into "$name" when the type changes', ({ certName, name }) => {
  // The new type 3 is 内部质检报告, and the old type 1 is 产地证明.
  expect(nameFor(3, { ...newCert(types), certType: '1', certName }, types)).toBe(name)
})
