import { computed, nextTick, reactive, shallowReactive } from 'vue'
import { deepClone, deepEqual } from '@/core/format/deep-equal'
import { trimNumberText } from '@/core/format/numbers'

/** The part of a form's draft that holds its fields. */
export interface StoredFields {
  /** The values that the user has changed, and others that belong to them: see `storeWithDraft` and `linkedFields`. */
  typed: object
  /** The loaded values of the same fields, and of all amounts: `restore` needs these if their unit has changed. */
  before: object
  /** What `agreedValues` returned when this was stored. Tells after a restart what others have changed since. */
  agreed?: object
  /** Secret fields that were filled in. They are not stored, so the user has to type them again. */
  missing: string[]
}

interface FieldOptions<Form> {
  initialValues: Form
  secrets?: readonly (keyof Form & string)[]
  storeWithDraft?: readonly (keyof Form & string)[]
  linkedFields?: readonly (keyof Form & string)[]
  agreedValues?: (form: Form) => AgreedValues<Form>
  fieldUnits?: FieldUnits<Form>
}

/**
 * What the user agrees to by submitting, by field: each value as the user sees it, with its unit. If it differs after
 * loading the record again, others have changed it. Use false while the form hides the field.
 */
export type AgreedValues<Form> = { readonly [F in keyof Form]?: unknown }

/** The unit of each amount in a form: 斤, or 元/斤 for a price. The same number in another unit counts as a change. */
export type FieldUnits<Form> = { readonly [F in keyof Form]?: (form: Form) => string }

/** The fields of a form. Tracks which of them the user has changed; all others follow what is loaded. */
export function createFields<Form extends object>(options: FieldOptions<Form>) {
  const { initialValues, secrets = [], storeWithDraft = [], linkedFields = [] } = options
  const fieldUnits: FieldUnits<Form> = options.fieldUnits ?? {}
  const agreedIn = (values: Form): AgreedValues<Form> => options.agreedValues?.(values) ?? {}
  type Field = keyof Form & string
  const fieldsWithUnit = Object.keys(fieldUnits) as Field[]
  const form = reactive(deepClone(initialValues)) as Form
  const fields = Object.keys(form) as Field[]

  /** The values as they were last loaded or sent. Fields that differ from these count as changed. */
  const baseline = deepClone(initialValues)
  /**
   * Fields that count as changed whatever their value is. Restored ones, since the user may have emptied them on purpose.
   * And those that were changed in an unanswered submission: the record may have the sent value by now, so typing the
   * original one again is a change.
   */
  const surelyChanged = new Set<Field>()
  const unitOf = (field: Field, values: Form) => fieldUnits[field]?.(values) ?? ''
  const isSame = (field: Field, a: Form, b: Form) =>
    isEqual(a[field], b[field]) && unitOf(field, a) === unitOf(field, b)
  /** Whether users see the same in both, though the back end may have added an id. */
  const isSameToUser = (field: Field, a: Form, b: Form) =>
    field in agreedIn(b) && isEqual(agreedIn(a)[field], agreedIn(b)[field]) && unitOf(field, a) === unitOf(field, b)
  const isChanged = (field: Field) =>
    surelyChanged.has(field) ||
    !deepEqual(form[field], baseline[field]) ||
    unitOf(field, form) !== unitOf(field, baseline)
  const [nameField] = linkedFields
  /**
   * Whether to treat a field as typed by the user. Once they have changed the name, this includes all linked fields,
   * since these belong to that name.
   */
  const isTyped = (field: Field) => isChanged(field) || (linkedFields.includes(field) && isChanged(nameField!))

  /** Fills in values that were loaded after the form had opened. Fields that the user has changed stay as they are. */
  function fillUntouched(values: Partial<Form>) {
    const untouched = (Object.keys(values) as Field[]).filter((field) => !isChanged(field))
    const copy = deepClone(values)
    Object.assign(baseline, deepClone(values))
    const isOtherName = !untouched.includes(nameField!) && isChanged(nameField!)
    for (const field of untouched) {
      if (!isOtherName || !linkedFields.includes(field)) Object.assign(form, { [field]: copy[field] })
    }
  }

  /** Call this after a lost answer, see `surelyChanged`. */
  function markUnanswered() {
    for (const field of fields.filter(isChanged)) surelyChanged.add(field)
  }

  /** Marks these values as sent or given up: they no longer count as changes. */
  function markClean(values: Partial<Form>) {
    surelyChanged.clear()
    notes.clear()
    seenBefore = undefined
    Object.assign(baseline, deepClone(values))
  }

  /** Discards all changes: the fields get the values of `baseline` back. */
  function empty() {
    surelyChanged.clear()
    notes.clear()
    seenBefore = undefined
    Object.assign(form, deepClone(baseline))
  }

  // ---- conflicts: others have changed the same fields as the user

  /** The message at each field. It is shown as long as the field has this `value`. */
  const notes = shallowReactive(new Map<Field, { text: string; value: unknown }>())

  /** Messages to show at the fields. Each is removed when its field is changed. */
  const hints = computed(() => {
    const current = [...notes].filter(([field, { value }]) => deepEqual(value, form[field]))
    return Object.fromEntries(current.map(([field, { text }]) => [field, text])) as { [F in keyof Form]?: string }
  })

  /** Rows scroll into view when they get a message. So this removes all messages for a moment. */
  function showHintsAgain() {
    const current = [...notes]
    notes.clear()
    void nextTick(() => current.forEach(([field, note]) => notes.set(field, note)))
  }

  /** Resolves a conflict: the field takes the current value, and its message quotes what the user had typed. */
  function showConflict(field: Field, typed: Form, now: Form, reason = '刚被改过') {
    const unit = unitOf(field, typed)
    const unitSuffix = unit === unitOf(field, now) ? '' : unit
    const value = typed[field]
    const text =
      value && typeof value === 'string' ? `${reason}，你填的是「${value}」${unitSuffix}` : `${reason}，请核对`
    notes.set(field, { text, value: now[field] })
    surelyChanged.delete(field)
    Object.assign(form, { [field]: deepClone(now)[field] })
  }

  /**
   * What the user had agreed to before the app was closed, if others have changed it since. They may not have noticed, so
   * the next submission stops once.
   */
  let seenBefore: AgreedValues<Form> | undefined

  /**
   * Merges the record's current values into the form. Returns false if the user has to check some of them first: others
   * have changed the same fields as the user, or one of `agreedValues`. `sent` holds the values of the user's own
   * unanswered attempt: finding these in the record is no conflict.
   */
  function mergeLatest(latest: Partial<Form>, sent?: object, seen = agreedIn(form)): boolean {
    const now = { ...baseline, ...latest }
    const typed = deepClone(form)
    const expected = [deepClone(baseline), typed, { ...now, ...(sent ?? typed) }]
    const conflicts = (Object.keys(latest) as Field[]).filter(
      (field) =>
        isTyped(field) && !expected.some((values) => isSame(field, values, now) || isSameToUser(field, values, now)),
    )
    fillUntouched(latest)
    const merged = agreedIn(form)
    const unseen = (Object.keys(seen) as Field[]).filter((field) => !isEqual(seen[field], merged[field]))
    for (const field of unseen) notes.set(field, { text: '刚被改过，请核对', value: deepClone(form)[field] })
    const unitsFirst = conflicts.sort((a, b) => Number(a in fieldUnits) - Number(b in fieldUnits))
    for (const field of unitsFirst) {
      const unit = unitOf(field, now)
      // If the user has chosen another unit, the typed amount stays, and a message shows the record's amount.
      if (unitOf(field, form) === unit) showConflict(field, typed, now)
      else notes.set(field, { text: `现有 ${now[field]}${unit}`, value: form[field] })
    }
    const wasUnseen = Boolean(seenBefore) && Object.keys(hints.value).length > 0
    seenBefore = undefined
    return !conflicts.length && !unseen.length && !wasUnseen
  }

  /**
   * Replaces a unit that others have changed or no longer offer. `values` are the new unit and the amounts that go with
   * it. Amounts that the user typed for the old unit are cleared, and a message quotes them.
   */
  function replaceUnit(values: Partial<Form>) {
    const typed = deepClone(form)
    const typedAmounts = fieldsWithUnit.filter(isTyped)
    Object.assign(baseline, deepClone(values))
    Object.assign(form, deepClone(values))
    for (const field of typedAmounts) {
      const isSameUnit = unitOf(field, form) === unitOf(field, typed)
      if (isSameUnit || !typed[field]) Object.assign(form, { [field]: typed[field] })
      else showConflict(field, typed, { ...form, [field]: '' }, '单位已改')
    }
  }

  // ---- the draft on the phone

  /** An empty field holds no secret, so it may be stored. */
  const isSecret = (field: Field) => secrets.includes(field) && Boolean(form[field])

  /** Changes by others that still have a message are pointed out again after another restart. */
  function agreedSoFar(): AgreedValues<Form> | undefined {
    const unnoticed = Object.entries(seenBefore ?? {}).filter(([field]) => field in hints.value)
    return options.agreedValues && { ...agreedIn(form), ...Object.fromEntries(unnoticed) }
  }

  function toStored(): StoredFields | undefined {
    const typed = fields.filter(isTyped)
    if (!typed.length) return undefined
    const stored = [...new Set([...typed, ...storeWithDraft])].filter((field) => !isSecret(field))
    const pick = (values: Form, names: Field[]) => Object.fromEntries(names.map((field) => [field, values[field]]))
    const before = pick(
      baseline,
      [...stored, ...fieldsWithUnit].filter((field) => !secrets.includes(field)),
    )
    return { typed: pick(form, stored), before, agreed: agreedSoFar(), missing: typed.filter(isSecret) }
  }

  /** The stored fields that the user has changed. The others were only stored along with them. */
  function changedIn({ typed, before }: StoredFields): Field[] {
    const isOnlyAlong = (field: Field) =>
      storeWithDraft.includes(field) && deepEqual((typed as Form)[field], (before as Form)[field])
    return (Object.keys(typed) as Field[]).filter((field) => !isOnlyAlong(field))
  }

  /**
   * Restores stored values, and returns whether there were any. `isEdit`: the form started with a record, which may
   * have changed since. `sent`: see `mergeLatest`.
   */
  function restore(stored: StoredFields, isEdit: boolean, sent?: object): boolean {
    const { typed, before, agreed, missing } = stored
    const loaded = deepClone(baseline)
    Object.assign(form, typed)
    // If the draft brings back another unit, unchanged amounts come from the draft, too: the loaded amounts are in the
    // loaded unit.
    const hasOtherUnit = (field: Field) => unitOf(field, form) !== unitOf(field, loaded)
    const amounts = fieldsWithUnit.filter((field) => field in before && !(field in typed) && hasOtherUnit(field))
    Object.assign(form, Object.fromEntries(amounts.map((field) => [field, (before as Form)[field]])))
    const changed = isEdit ? changedIn(stored) : (Object.keys(typed) as Field[])
    if (!isEdit || sent) for (const field of changed) surelyChanged.add(field)
    if (isEdit) {
      Object.assign(baseline, before)
      if (!mergeLatest(loaded, sent, agreed)) seenBefore = agreed ?? {}
    }
    for (const field of missing as Field[]) {
      notes.set(field, { text: '请重新填写', value: form[field] })
      surelyChanged.add(field)
    }
    return Object.keys(typed).length > 0
  }

  return {
    form,
    hints,
    showHintsAgain,
    fillUntouched,
    mergeLatest,
    replaceUnit,
    markClean,
    markUnanswered,
    empty,
    isDirty: () => fields.some(isTyped),
    /** Whether the form still differs from the record. That has got the values of an unanswered submission, if it arrived. */
    differsFromRecord: () => fields.some((field) => !isSame(field, form, baseline)),
    toStored,
    changedIn,
    restore,
  }
}

/**
 * Compares two values as the back end may return them: 0.60, as the user has typed it, comes back as 0.6, and an id as a
 * number or as a text.
 */
function isEqual(a: unknown, b: unknown): boolean {
  const plain = (value: unknown) =>
    JSON.stringify(value, (_, part) => (['string', 'number'].includes(typeof part) ? trimNumberText(part) : part))
  return plain(a) === plain(b)
}
