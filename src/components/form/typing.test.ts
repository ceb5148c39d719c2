/*
 * Checks the typing rules without a browser. Texts carry the cursor as "|": the helper takes it
 * out, calls `applyTyping`, and puts it back where the cursor ended up. `read`, which makes the
 * form's value from the field's text, is tested separately, since a text may stay in the field
 * that is not yet a valid value.
 */
import { describe, expect, it } from 'vitest'
import { digitsRule, numberRule, signedRule, applyTyping } from './typing'

/** Applies the rule to a text in which "|" marks the cursor, and returns the new text in the same way. */
function type(typed: string, rule: ReturnType<typeof digitsRule>, deletes = false) {
  // The index of the mark equals the cursor position once the mark is removed.
  const cursor = typed.indexOf('|')
  const next = applyTyping(typed.replace('|', ''), rule, { cursor, deletes })
  return `${next.text.slice(0, next.cursor)}|${next.text.slice(next.cursor)}`
}

describe('a phone number', () => {
  // In the fifth case, 1389 and 12345678 make 12 digits, so the 9 before the cursor goes and the
  // digits behind it stay.
  it.each([
    { typed: '138 0000 0001|', text: '13800000001|' },
    { typed: '+86 138-0000-0001|', text: '13800000001|' },
    { typed: '１３８|', text: '138|' },
    { typed: '138a|0000', text: '138|0000' },
    { typed: '1389|12345678', text: '138|12345678', about: 'a digit too many is refused where it was typed' },
    { typed: '138000000019|', text: '13800000001|' },
  ])('turns "$typed" into "$text"', ({ typed, text }) => expect(type(typed, digitsRule(11))).toBe(text))
})

describe('a number', () => {
  // "0,500" becomes 0.500, as a comma after only zeros is a decimal point, and then loses its
  // third decimal. In "12.3|50" the 3 is dropped, since 12.350 has three decimals and only the
  // text before the cursor is cut.
  it.each([
    { typed: '3。5|', text: '3.5|' },
    { typed: '３．５|', text: '3.5|' },
    { typed: '￥1,234.5|', text: '1234.5|' },
    { typed: '1,234,567|', text: '1234567|' },
    { typed: '3，5|', text: '3,5|', about: 'it may become 3,500' },
    { typed: '0,500|', text: '0.50|' },
    { typed: '1.2.|', text: '1.2|' },
    { typed: '12.3|50', text: '12.|50' },
    { typed: '.|1.25', text: '|1.25' },
    { typed: '123456789|', text: '12345678|' },
  ])('turns "$typed" into "$text"', ({ typed, text }) => expect(type(typed, numberRule(2, 8))).toBe(text))

  // The 5 is refused, but the point stays to keep later digits apart from the 3.
  it('never turns 3.5 into 35 where no decimals are allowed', () => expect(type('3.5|', numberRule(0, 8))).toBe('3.|'))

  // Four decimals are too many for this rule, but text behind the cursor is left alone, and a
  // deletion removes nothing further before it.
  it('can be shortened, even if the form was filled with one that is too long', () =>
    expect(type('|2.3456', numberRule(2, 8), true)).toBe('|2.3456'))

  // Leading zeros go only if a digit follows, so "0" stays and "00.5" becomes 0.5.
  it.each([
    ['5.', '5'],
    ['.5', '0.5'],
    ['.', ''],
    ['05', '5'],
    ['0', '0'],
    ['0.50', '0.50'],
    ['00.5', '0.5'],
    ['3,5', '3.5'],
    ['3,', '3'],
    ['1,234', '1234'],
  ])('"%s" is read as "%s"', (typed, text) => expect(numberRule(2, 8).read(typed)).toBe(text))

  // "3,5" may still grow into 3,500, so it stays in the field, but until then it is read as ''.
  it.each([
    ['3,|', '3'],
    ['3,5|', ''],
    ['3,500|', '3500'],
  ])('reads "%s" as "%s" where it has no decimals', (typed, text) => {
    const rule = numberRule(0, 8)
    expect(rule.read(applyTyping(typed.replace('|', ''), rule).text)).toBe(text)
  })
})

describe('a number that may be below zero', () => {
  const rule = signedRule(numberRule(2, 8))

  // In "3|-15" the sign would be inside the number, so the 3 before the cursor is removed. In
  // "1-|5" it is the sign that goes, as the typed part doesn't start with it.
  it.each([
    { typed: '-|', text: '-|' },
    { typed: '－1。5|', text: '-1.5|' },
    { typed: '1-|5', text: '1|5' },
    { typed: '3|-15', text: '|-15', about: 'nothing stands before the sign' },
    { typed: '--|5', text: '-|5' },
  ])('turns "$typed" into "$text"', ({ typed, text }) => expect(type(typed, rule)).toBe(text))

  // A sign alone has no number behind it, so it is read as ''.
  it.each([
    ['-', ''],
    ['-15', '-15'],
    ['-.5', '-0.5'],
    ['15', '15'],
  ])('"%s" is read as "%s"', (typed, text) => expect(rule.read(typed)).toBe(text))
})
