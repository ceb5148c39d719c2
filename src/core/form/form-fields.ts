import { computed, reactive, shallowReactive } from 'vue'
import { trimNumberText } from '@/core/format/numbers'
import { copyOf, isAlike } from '@/core/format/deep-equal'

/** The values of a form that are stored on the phone. */
export interface KeptFields {
  typed: object
  /** The same fields as they were loaded, and all that have a unit. */
  before: object
  /** Secret fields that were filled in. They are not stored, so the user has to type them again. */
  missing: string[]
}

interface FieldOptions<Form> {
  start: Form
  secrets?: readonly (keyof Form & string)[]
  alsoKept?: readonly (keyof Form & string)[]
  together?: readonly (keyof Form & string)[]
  measures?: Measures<Form>
}

/** The unit of each amount, by field: 斤, or 元/斤 for a price. Amounts in different units are never mixed up. */
export type Measures<Form> = { readonly [F in keyof Form]?: (form: Form) => string }

/** The fields of a form. Tracks which of them the user has changed; all others follow what is loaded. */
export function createFields<Form extends object>(options: FieldOptions<Form>) {
  const { start, secrets = [], alsoKept = [], together = [] } = options
  const measures: Measures<Form> = options.measures ?? {}
  type Field = keyof Form & string
  const measured = Object.keys(measures) as Field[]
  const form = reactive(copyOf(start)) as Form
  const fields = Object.keys(form) as Field[]

  /** The values as the back end has them. */
  const saved = copyOf(start)
  /** Restored fields. They count as changed even if they look untouched, such as one that the user had emptied. */
  const broughtBack = new Set<Field>()
  const measureOf = (field: Field, values: Form) => measures[field]?.(values) ?? ''
  const isSame = (field: Field, a: Form, b: Form) =>
    isEqual(a[field], b[field]) && measureOf(field, a) === measureOf(field, b)
  const isChanged = (field: Field) =>
    broughtBack.has(field) || !isAlike(form[field], saved[field]) || measureOf(field, form) !== measureOf(field, saved)
  const [name] = together
  const isTyped = (field: Field) => isChanged(field) || (together.includes(field) && isChanged(name!))

  /** Sets values that are loaded later. Fields that the user has changed stay as they are. */
  function fill(values: Partial<Form>) {
    const untouched = (Object.keys(values) as Field[]).filter((field) => !isChanged(field))
    const own = copyOf(values)
    Object.assign(saved, copyOf(values))
    const isOther = !untouched.includes(name!) && isChanged(name!)
    for (const field of untouched) {
      if (!isOther || !together.includes(field)) Object.assign(form, { [field]: own[field] })
    }
  }

  /** Marks these values as sent or given up: they no longer count as changes. */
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

  // ---- conflicts: others have changed the same fields as the user

  const notes = shallowReactive(new Map<Field, { text: string; value: unknown }>())

  /** Messages to show at the fields. Each is removed when its field is changed. */
  const hints = computed(() => {
    const current = [...notes].filter(([field, { value }]) => isAlike(value, form[field]))
    return Object.fromEntries(current.map(([field, { text }]) => [field, text])) as { [F in keyof Form]?: string }
  })

  /** Resolves a conflict: the field takes the current value, and its message quotes what the user had typed. */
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
   * Merges the record's current values into the form. Returns false if others have changed the same fields as the user,
   * who then has to check them. `sent` holds the values of the user's own unanswered attempt: finding these in the
   * record is no conflict.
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
      else notes.set(field, { text: `现有 ${now[field]}${measure}`, value: form[field] }) // the user chose this unit
    }
    return !overtaken.length
  }

  /**
   * For a form that creates something, when the unit that it uses is no longer offered. Sets another unit with amounts
   * of its own. Amounts that were typed for the old unit are cleared, with a message that quotes them.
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

  // ---- the draft on the phone

  /** An empty field holds no secret, so it may be stored. */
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

  /**
   * Restores stored values, and returns whether there were any. `isEdit`: the form started with a record, which may
   * have changed since.
   */
  function bringBack({ typed, before, missing }: KeptFields, isEdit: boolean, sent?: object): boolean {
    const present = copyOf(saved)
    Object.assign(form, typed)
    // A restored unit brings its own amounts back: those of the record may be for another unit by now.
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

/** Ignores trailing zeros: a user who types 0.60 finds 0.6 in the record. */
function isEqual(a: unknown, b: unknown): boolean {
  const plain = (value: unknown) =>
    JSON.stringify(value, (_, part) => (typeof part === 'string' ? trimNumberText(part) : part))
  return plain(a) === plain(b)
}
