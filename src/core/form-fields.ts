import { computed, reactive, shallowReactive } from 'vue'
import { isAlike } from '@/core/attempts'
import { trimNumberText } from '@/core/format'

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
}

/** The fields of a form, and which of them hold the user's own words. All others follow what is loaded. */
export function createFields<Form extends object>(options: FieldOptions<Form>) {
  const { start, secrets = [], alsoKept = [], together = [] } = options
  type Field = keyof Form & string
  const form = reactive(copyOf(start)) as Form
  const fields = Object.keys(form) as Field[]

  /** As the back end has it. */
  const saved = copyOf(start)
  /** Typed before the phone closed the app: a field that was emptied looks untouched now. */
  const broughtBack = new Set<Field>()
  const isChanged = (field: Field) => broughtBack.has(field) || !isAlike(form[field], saved[field])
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
    Object.assign(saved, copyOf(words))
  }

  function empty() {
    broughtBack.clear()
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
  function giveWay(field: Field, typed: unknown, value: Form[Field]) {
    const text = typed && typeof typed === 'string' ? `刚被改过，你填的是「${typed}」` : '刚被改过，请核对'
    notes.set(field, { text, value })
    broughtBack.delete(field)
    Object.assign(form, { [field]: value })
  }

  /** For the record as it stands now. False when it has changed below the user's words. */
  function follow(present: Partial<Form>): boolean {
    const overtaken = (Object.keys(present) as Field[]).filter(
      (field) => isTyped(field) && ![saved[field], form[field]].some((value) => isEqual(value, present[field])),
    )
    for (const field of overtaken) giveWay(field, form[field], present[field] as Form[Field])
    fill(present)
    return !overtaken.length
  }

  // ---- what the phone keeps

  function toKeep(): KeptFields | undefined {
    const typed = fields.filter(isTyped)
    if (!typed.length) return undefined
    const kept = [...new Set([...typed, ...alsoKept])].filter((field) => !secrets.includes(field))
    const pick = (values: Form) => Object.fromEntries(kept.map((field) => [field, values[field]]))
    return { typed: pick(form), before: pick(saved), missing: typed.filter((field) => secrets.includes(field)) }
  }

  /** `isEdit`: the form started with a record, which may have changed since. Answers whether anything is back. */
  function bringBack({ typed, before, missing }: KeptFields, isEdit: boolean): boolean {
    for (const [field, words] of Object.entries(typed) as [Field, Form[Field]][]) {
      const isOvertaken = isEdit && ![(before as Form)[field], words].some((value) => isEqual(value, saved[field]))
      if (isOvertaken) giveWay(field, words, form[field])
      else Object.assign(form, { [field]: words })
      if (!isOvertaken) broughtBack.add(field)
    }
    for (const field of missing as Field[]) {
      notes.set(field, { text: '请重新填写', value: form[field] })
      broughtBack.add(field)
    }
    return Object.keys(typed).length > 0
  }

  return { form, hints, fill, follow, settle, empty, hasTyped: () => fields.some(isTyped), toKeep, bringBack }
}

/** Whoever typed 0.60 finds 0.6 in the record. */
function isEqual(a: unknown, b: unknown): boolean {
  const plain = (value: unknown) =>
    JSON.stringify(value, (_, part) => (typeof part === 'string' ? trimNumberText(part) : part))
  return plain(a) === plain(b)
}

function copyOf<T extends object>(values: T): T {
  return JSON.parse(JSON.stringify(values)) as T
}
