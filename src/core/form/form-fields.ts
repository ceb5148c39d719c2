import { computed, reactive, shallowReactive } from 'vue'
import { trimNumberText } from '@/core/format/numbers'
import { copyOf, isAlike } from '@/core/format/deep-equal'

/** What the phone keeps of a form. */
export interface KeptFields {
  typed: object
  /** What stood there before. */
  before: object
  /** Fields of which the phone keeps nothing; they are typed once more. */
  missing: string[]
}

interface FieldOptions<Form> {
  start: Form
  secrets?: readonly (keyof Form & string)[]
  alsoKept?: readonly (keyof Form & string)[]
  together?: readonly (keyof Form & string)[]
  measures?: Measures<Form>
}

/** By field, what stands behind its figure: 斤, or 元/斤. A figure belongs to that, and never passes to another one. */
export type Measures<Form> = { readonly [F in keyof Form]?: (form: Form) => string }

/** The fields of a form, and which of them hold the user's own words. All others follow what is loaded. */
export function createFields<Form extends object>(options: FieldOptions<Form>) {
  const { start, secrets = [], alsoKept = [], together = [] } = options
  const measures: Measures<Form> = options.measures ?? {}
  type Field = keyof Form & string
  const measured = Object.keys(measures) as Field[]
  const form = reactive(copyOf(start)) as Form
  const fields = Object.keys(form) as Field[]

  /** As the back end has it. */
  const saved = copyOf(start)
  /** Typed before the phone closed the app: a field that was emptied looks untouched now. */
  const broughtBack = new Set<Field>()
  const measureOf = (field: Field, values: Form) => measures[field]?.(values) ?? ''
  const isSame = (field: Field, a: Form, b: Form) =>
    isEqual(a[field], b[field]) && measureOf(field, a) === measureOf(field, b)
  const isChanged = (field: Field) =>
    broughtBack.has(field) || !isAlike(form[field], saved[field]) || measureOf(field, form) !== measureOf(field, saved)
  const [name] = together
  const isTyped = (field: Field) => isChanged(field) || (together.includes(field) && isChanged(name!))

  /** For what is known later. Typed words stay. */
  function fill(values: Partial<Form>) {
    const untouched = (Object.keys(values) as Field[]).filter((field) => !isChanged(field))
    const own = copyOf(values)
    Object.assign(saved, copyOf(values))
    const isOther = !untouched.includes(name!) && isChanged(name!)
    for (const field of untouched) {
      if (!isOther || !together.includes(field)) Object.assign(form, { [field]: own[field] })
    }
  }

  /** For words that have gone out, or are given up. */
  function settle(words: Partial<Form>) {
    broughtBack.clear()
    notes.clear()
    Object.assign(saved, copyOf(words))
  }

  function empty() {
    broughtBack.clear()
    notes.clear()
    Object.assign(form, copyOf(saved))
  }

  // ---- where somebody else has changed what lies below the typed words

  const notes = shallowReactive(new Map<Field, { text: string; value: unknown }>())

  /** By field, until it is changed. */
  const hints = computed(() => {
    const current = [...notes].filter(([field, { value }]) => isAlike(value, form[field]))
    return Object.fromEntries(current.map(([field, { text }]) => [field, text])) as { [F in keyof Form]?: string }
  })

  /** Nothing old goes out silently: the field shows what is there now, and what was typed beside it. */
  function giveWay(field: Field, typed: Form, now: Form, reason = '刚被改过') {
    const measure = measureOf(field, typed)
    const ownMeasure = measure === measureOf(field, now) ? '' : measure
    const words = typed[field]
    const text =
      words && typeof words === 'string' ? `${reason}，你填的是「${words}」${ownMeasure}` : `${reason}，请核对`
    notes.set(field, { text, value: now[field] })
    broughtBack.delete(field)
    Object.assign(form, { [field]: copyOf(now)[field] })
  }

  /**
   * For the record as it stands now. False when it has changed below the user's words. `sent` is what his own unanswered
   * attempt may have made of it.
   */
  function follow(present: Partial<Form>, sent?: object): boolean {
    const now = { ...saved, ...present }
    const typed = copyOf(form)
    const known = [copyOf(saved), typed, ...(sent ? [sent as Form] : [])]
    const overtaken = (Object.keys(present) as Field[]).filter(
      (field) => isTyped(field) && !known.some((values) => isSame(field, values, now)),
    )
    fill(present)
    const unitsFirst = overtaken.sort((a, b) => Number(a in measures) - Number(b in measures))
    for (const field of unitsFirst) {
      const measure = measureOf(field, now)
      if (measureOf(field, form) === measure) giveWay(field, typed, now)
      else notes.set(field, { text: `现有 ${now[field]}${measure}`, value: form[field] }) // the unit is his own choice
    }
    return !overtaken.length
  }

  /**
   * For a form that makes something, once others have taken away the unit of its figures: another one, with figures of
   * its own. What was typed for the former is emptied, and its row says so.
   */
  function replaceUnit(values: Partial<Form>) {
    const typed = copyOf(form)
    const own = measured.filter(isTyped)
    Object.assign(saved, copyOf(values))
    Object.assign(form, copyOf(values))
    for (const field of own) {
      const isSameUnit = measureOf(field, form) === measureOf(field, typed)
      if (isSameUnit || !typed[field]) Object.assign(form, { [field]: typed[field] })
      else giveWay(field, typed, { ...form, [field]: '' }, '单位已改')
    }
  }

  // ---- what the phone keeps

  /** A secret that is empty is none. */
  const isSecret = (field: Field) => secrets.includes(field) && Boolean(form[field])

  function toKeep(): KeptFields | undefined {
    const typed = fields.filter(isTyped)
    if (!typed.length) return undefined
    const kept = [...new Set([...typed, ...alsoKept])].filter((field) => !isSecret(field))
    const pick = (values: Form, names: Field[]) => Object.fromEntries(names.map((field) => [field, values[field]]))
    const before = pick(
      saved,
      [...kept, ...measured].filter((field) => !secrets.includes(field)),
    )
    return { typed: pick(form, kept), before, missing: typed.filter(isSecret) }
  }

  /** `isEdit`: the form started with a record, which may have changed since. Answers whether anything is back. */
  function bringBack({ typed, before, missing }: KeptFields, isEdit: boolean, sent?: object): boolean {
    const present = copyOf(saved)
    Object.assign(form, typed)
    // A unit that comes back brings its own figures: the record may have others by now, for another unit.
    const isElsewhere = (field: Field) => measureOf(field, form) !== measureOf(field, present)
    const own = measured.filter((field) => field in before && !(field in typed) && isElsewhere(field))
    Object.assign(form, Object.fromEntries(own.map((field) => [field, (before as Form)[field]])))
    if (isEdit) {
      Object.assign(saved, before)
      follow(present, sent)
    } else for (const field of Object.keys(typed) as Field[]) broughtBack.add(field)
    for (const field of missing as Field[]) {
      notes.set(field, { text: '请重新填写', value: form[field] })
      broughtBack.add(field)
    }
    return Object.keys(typed).length > 0
  }

  return {
    form,
    hints,
    fill,
    follow,
    replaceUnit,
    settle,
    empty,
    hasTyped: () => fields.some(isTyped),
    toKeep,
    bringBack,
  }
}

/** Whoever typed 0.60 finds 0.6 in the record. */
function isEqual(a: unknown, b: unknown): boolean {
  const plain = (value: unknown) =>
    JSON.stringify(value, (_, part) => (typeof part === 'string' ? trimNumberText(part) : part))
  return plain(a) === plain(b)
}
