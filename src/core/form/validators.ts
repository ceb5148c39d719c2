import { smsPolicy } from './sms-policy'

function textOf(value: unknown): string {
  return String(value ?? '').trim()
}

/** The trimmed text of a value. The number 0 counts as empty. */
function nonZeroText(value: unknown): string {
  return textOf(value || '')
}

export function isRequired(value: unknown): boolean {
  return textOf(value) !== ''
}

export function isPhone(value: unknown): boolean {
  return /^1[3-9]\d{9}$/.test(nonZeroText(value))
}

export function isSmsCode(value: unknown): boolean {
  return /^\d+$/.test(nonZeroText(value)) && nonZeroText(value).length === smsPolicy.codeLength
}

export function isIdCard(value: unknown): boolean {
  return /^(\d{15}|\d{17}[\dXx])$/.test(nonZeroText(value))
}

/** A company's unified social credit code (统一社会信用代码), 18 characters. */
export function isUscc(value: unknown): boolean {
  return /^[0-9A-HJ-NPQRTUWXY]{2}\d{6}[0-9A-HJ-NPQRTUWXY]{10}$/.test(nonZeroText(value))
}

export function isPositive(value: unknown): boolean {
  return Number(value) > 0
}

export function isPositiveInt(value: unknown): boolean {
  return /^[1-9]\d*$/.test(nonZeroText(value))
}

/** More than 0, with two decimals at most. */
export function isAmount(value: unknown): boolean {
  return /^\d+(\.\d{1,2})?$/.test(nonZeroText(value)) && Number(value) > 0
}

export function lenBetween(min: number, max: number): (value: unknown) => boolean {
  return (value) => textOf(value).length >= min && textOf(value).length <= max
}

/** The name of a person or company. */
export function isName(value: unknown): boolean {
  return /^[\u4e00-\u9fa5A-Za-z0-9（）()·\-\s]{1,30}$/.test(nonZeroText(value))
}

export interface ValidationRule<Form, Value> {
  /** Returns a truthy value if the field is valid. */
  test: (value: Value, form: Form) => unknown
  /** The message if the test fails. Default: 填写有误. */
  msg?: string | ((form: Form, value: Value) => string)
  /** The rule only applies while this returns a truthy value. */
  when?: (form: Form) => unknown
}

export type ValidationRules<Form> = { [Field in keyof Form]?: readonly ValidationRule<Form, Form[Field]>[] }

export type ValidationResult<Field = string> =
  { ok: true; message: ''; field: '' } | { ok: false; message: string; field: Field }

/** Returns the first error, in the order of `rules`. `fields` limits the check to some of them. */
export function validate<Form extends object>(
  form: Form,
  rules: ValidationRules<Form>,
  fields?: readonly (keyof Form)[],
): ValidationResult<keyof Form & string> {
  for (const field in rules) {
    if (fields && !fields.includes(field)) continue
    const failed = rules[field]?.find((rule) => (!rule.when || rule.when(form)) && !passes(rule, form[field], form))
    const message = typeof failed?.msg === 'function' ? failed.msg(form, form[field]) : failed?.msg
    if (failed) return { ok: false, message: message || '填写有误', field }
  }
  return { ok: true, message: '', field: '' }
}

function passes<Form, Value>(rule: ValidationRule<Form, Value>, value: Value, form: Form): boolean {
  try {
    return Boolean(rule.test(value, form))
  } catch {
    return false
  }
}
