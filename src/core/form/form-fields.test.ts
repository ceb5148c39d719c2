import { describe, expect, it } from 'vitest'
import type { Id } from '@/core/format/id'
import { createFields, type StoredFields } from './form-fields'

const LISTING = { price: '0.50', stock: '38000', units: [1] }

describe('an edit of a record that others change, too', () => {
  it.each([
    {
      typed: { price: '0.60' },
      now: { stock: '32000' },
      merged: { price: '0.60', stock: '32000' },
      hasConflict: false,
    },
    { typed: { price: '0.60' }, now: { price: '0.90' }, merged: { price: '0.90' }, hasConflict: true },
    // the record has the typed value already, perhaps from a lost attempt
    { typed: { price: '0.60' }, now: { price: '0.60' }, merged: { price: '0.60' }, hasConflict: false },
    { typed: { price: '0.60' }, now: { price: '0.6' }, merged: { price: '0.60' }, hasConflict: false },
    { typed: { units: [2] }, now: { units: [1, 3] }, merged: { units: [1, 3] }, hasConflict: true },
  ])('merges $typed with the new values $now', ({ typed, now, merged, hasConflict }) => {
    const { form, mergeLatest } = createFields({ initialValues: LISTING })
    Object.assign(form, typed)
    expect(mergeLatest({ ...LISTING, ...now })).toBe(!hasConflict)
    expect(form).toEqual({ ...LISTING, ...merged })
  })

  it('knows the unit that the user has sent, though its id comes back as a text', () => {
    const { form, mergeLatest } = createFields<{ unitId: Id }>({ initialValues: { unitId: 1 } })
    form.unitId = 2
    expect(mergeLatest({ unitId: '2' })).toBe(true)
  })

  it('points out a new price once before it is agreed to, though the user has not touched it', () => {
    const { form, mergeLatest, hints } = createFields({
      initialValues: LISTING,
      agreedValues: ({ price }) => ({ price }),
    })
    form.units = [2]
    expect(mergeLatest({ ...LISTING, stock: '32000' })).toBe(true)
    expect(mergeLatest({ ...LISTING, price: '0.90' })).toBe(false)
    expect([form.price, hints.value]).toEqual(['0.90', { price: '刚被改过，请核对' }])
    expect(mergeLatest({ ...LISTING, price: '0.90' })).toBe(true)
  })

  it('calls nothing changed by others that the user no longer agrees to, such as the price of goods given away', () => {
    const initialValues = { isFree: false, price: '0.50' }
    const agreedValues = ({ isFree, price }: typeof initialValues) => ({ price: !isFree && price })
    const { form, markUnanswered, mergeLatest } = createFields({ initialValues, agreedValues })
    form.isFree = true
    markUnanswered()
    expect(mergeLatest({ isFree: true, price: '' }, { ...form })).toBe(true)
  })

  it('knows the charges that the user has sent, though the back end has given them ids', () => {
    const charges = (amount: string, id?: number) => ({ fees: [{ id, amount }] })
    const { form, markUnanswered, mergeLatest } = createFields({
      initialValues: charges('30'),
      agreedValues: ({ fees }) => ({ fees: fees.map(({ amount }) => amount) }),
    })
    form.fees = charges('40').fees
    markUnanswered()
    expect(mergeLatest(charges('40', 7), charges('40'))).toBe(true)
    expect(mergeLatest(charges('50', 7), charges('40'))).toBe(false)
  })

  it('sends the former value if the user types it again after a lost answer, though the record has the sent one', () => {
    const { form, markUnanswered, mergeLatest } = createFields({ initialValues: LISTING })
    const sent = { ...LISTING, price: '0.60' }
    Object.assign(form, sent)
    markUnanswered()
    form.price = '0.50'
    expect(mergeLatest(sent, sent)).toBe(true)
    expect(form.price).toBe('0.50')
  })

  it('follows a price that others change there and back, though an answer was lost', () => {
    const { form, markUnanswered, mergeLatest } = createFields({
      initialValues: LISTING,
      agreedValues: ({ price }) => ({ price }),
    })
    form.stock = '100'
    const sent = { ...form }
    markUnanswered()
    for (const price of ['0.80', '0.50']) {
      expect(mergeLatest({ ...sent, price }, sent)).toBe(false)
      expect(form).toEqual({ ...sent, price })
    }
  })

  it('shows the typed value beside the new one until the user changes the field', () => {
    const { form, mergeLatest, hints } = createFields({ initialValues: LISTING })
    form.price = '0.60'
    mergeLatest({ price: '0.90' })
    expect(hints.value).toEqual({ price: '刚被改过，你填的是「0.60」' })
    form.price = '0.95'
    expect(hints.value).toEqual({})
  })
})

describe('an edit of amounts with a unit', () => {
  const initialValues = { price: '0.50', stock: '38000', unit: '斤' }
  const fieldUnits = {
    price: ({ unit }: typeof initialValues) => `元/${unit}`,
    stock: ({ unit }: typeof initialValues) => unit,
  }

  it.each([
    {
      typed: { price: '0.60' },
      now: { price: '28', unit: '袋' },
      shows: { price: '28', unit: '袋' },
      says: { price: '刚被改过，你填的是「0.60」元/斤' },
    },
    {
      typed: { price: '1.15', stock: '19000', unit: '公斤' },
      now: { stock: '32000' },
      shows: { price: '1.15', stock: '19000', unit: '公斤' },
      says: { stock: '现有 32000斤' },
    },
    {
      typed: { stock: '19000', unit: '公斤' },
      now: { stock: '760', unit: '袋' },
      shows: { stock: '760', unit: '袋' },
      says: { unit: '刚被改过，你填的是「公斤」', stock: '刚被改过，你填的是「19000」公斤' },
    },
  ])('merges $typed with the new values $now', ({ typed, now, shows, says }) => {
    const { form, mergeLatest, hints } = createFields({ initialValues, fieldUnits })
    Object.assign(form, typed)
    expect(mergeLatest({ ...initialValues, ...now })).toBe(false)
    expect(form).toMatchObject(shows)
    expect(hints.value).toMatchObject(says)
    expect(mergeLatest({ ...initialValues, ...now })).toBe(true) // the change is only reported once
  })
})

describe('restored amounts', () => {
  const initialValues = { name: '', price: '0.56', stock: '38000', unit: '斤' }
  const options = {
    storeWithDraft: ['unit'],
    fieldUnits: {
      price: ({ unit }: typeof initialValues) => `元/${unit}`,
      stock: ({ unit }: typeof initialValues) => unit,
    },
  } as const

  it.each([
    { now: { price: '1.12', stock: '19000', unit: '公斤' }, restored: { price: '0.56', stock: '38000', unit: '斤' } },
    { now: { price: '0.60', stock: '32000' }, restored: { price: '0.60', stock: '32000', unit: '斤' } },
    {
      now: { price: '1.12', stock: '19000', unit: '公斤' },
      isEdit: true,
      restored: { price: '1.12', stock: '19000', unit: '公斤' },
    },
  ])('match their unit if the form starts with $now, as an edit: $isEdit', ({ now, restored, isEdit = false }) => {
    const before = createFields({ initialValues, ...options })
    before.form.name = '徐水大白菜'
    const { form, hints, restore } = createFields({ initialValues: { ...initialValues, ...now }, ...options })
    restore(before.toStored()!, isEdit)
    expect(form).toEqual({ name: '徐水大白菜', ...restored })
    expect(hints.value).toEqual({})
  })
})

describe('a unit that is no longer offered', () => {
  const initialValues = { name: '', quantity: '500', unit: '斤' }
  const options = {
    storeWithDraft: ['unit'],
    fieldUnits: { quantity: ({ unit }: typeof initialValues) => unit },
  } as const
  const emptied = { quantity: '', says: { quantity: '单位已改，你填的是「5000」斤' } }

  it.each([
    { typed: { quantity: '5000' }, now: { unit: '公斤', quantity: '250' }, ...emptied },
    { typed: { quantity: '5000' }, now: { unit: '斤', quantity: '600' }, quantity: '5000', says: {} },
    { typed: {}, now: { unit: '公斤', quantity: '250' }, quantity: '250', says: {} },
  ])('is replaced by $now after the user has typed $typed', ({ typed, now, quantity, says }) => {
    const { form, hints, replaceUnit, empty } = createFields({ initialValues, ...options })
    Object.assign(form, typed)
    replaceUnit(now)
    expect(form).toMatchObject({ unit: now.unit, quantity })
    expect(hints.value).toEqual(says)
    empty()
    expect({ form, hints: hints.value }).toEqual({ form: { name: '', ...now }, hints: {} })
  })

  it('leaves the amount empty when it is replaced a second time', () => {
    const { form, hints, replaceUnit } = createFields({ initialValues, ...options })
    form.quantity = '5000'
    replaceUnit({ unit: '公斤', quantity: '250' })
    replaceUnit({ unit: '斤', quantity: '500' })
    expect(form).toMatchObject({ unit: '斤', quantity: emptied.quantity })
    expect(hints.value).toEqual(emptied.says)
  })

  it('clears restored amounts, too', () => {
    const now = { unit: '公斤', quantity: '250' }
    const before = createFields({ initialValues, ...options })
    before.form.quantity = '5000'
    const { form, hints, restore, replaceUnit } = createFields({
      initialValues: { ...initialValues, ...now },
      ...options,
    })
    restore(before.toStored()!, false)
    replaceUnit(now)
    expect(form).toMatchObject({ unit: '公斤', quantity: emptied.quantity })
    expect(hints.value).toEqual(emptied.says)
  })
})

it("doesn't treat a value from the user's own unanswered attempt as somebody else's change", () => {
  const { form, mergeLatest } = createFields({ initialValues: { address: 'A12' } })
  form.address = 'A12 二楼东'
  expect(mergeLatest({ address: 'A12 二楼' }, { address: 'A12 二楼' })).toBe(true)
  expect(form.address).toBe('A12 二楼东')
})

describe('fields about one company', () => {
  const OWN = { title: '秦记蔬菜', address: 'A12', phone: '13800000001' }
  const initialValues: typeof OWN = { title: '', address: '', phone: '' }
  const linkedFields = ['title', 'address', 'phone'] as const

  it.each([
    { typed: {}, then: OWN },
    { typed: { phone: '139' }, then: { ...OWN, phone: '139' } },
    { typed: { title: '秦记蔬菜' }, then: OWN },
    { typed: { title: '葛家大棚' }, then: { title: '葛家大棚', address: '', phone: '' } },
  ])('are filled together, or not at all: $typed', ({ typed, then }) => {
    const { form, fillUntouched } = createFields({ initialValues, linkedFields })
    Object.assign(form, typed)
    fillUntouched(OWN)
    expect(form).toEqual(then)
  })

  it('are restored as they were if the user has typed another company name', () => {
    const before = createFields({ initialValues, linkedFields })
    before.fillUntouched(OWN)
    before.form.title = '葛家大棚'
    const { form, fillUntouched, restore } = createFields({ initialValues, linkedFields })
    restore(before.toStored()!, false)
    fillUntouched({ ...OWN, address: 'A16' })
    expect(form).toEqual({ ...OWN, title: '葛家大棚' })
  })
})

describe('a stored draft', () => {
  const BILL = { title: '', address: '', account: '', day: '2027-01-01' }
  const OPTIONS = { initialValues: BILL, secrets: ['account'], storeWithDraft: ['day'] } as const

  it('contains only typed values with their day, and no secrets', () => {
    const { form, fillUntouched, toStored } = createFields(OPTIONS)
    fillUntouched({ title: '秦记蔬菜', address: 'A12' })
    expect(toStored()).toBeUndefined()
    Object.assign(form, { title: '葛家大棚', account: '6210000000000000109' })
    expect(toStored()).toEqual({
      typed: { title: '葛家大棚', day: '2027-01-01' },
      before: { title: '秦记蔬菜', day: '2027-01-01' },
      missing: ['account'],
    })
  })

  it('keeps emptied and secret fields empty when the form is filled in', () => {
    const before = createFields(OPTIONS)
    before.fillUntouched({ address: 'A12' })
    Object.assign(before.form, { address: '', account: '6210' })

    const { form, hints, fillUntouched, restore } = createFields({
      ...OPTIONS,
      initialValues: { ...BILL, day: '2027-01-02' },
    })
    expect(restore(before.toStored()!, false)).toBe(true)
    fillUntouched({ title: '秦记蔬菜', address: 'A12', account: '6222' })
    expect(form).toEqual({ title: '秦记蔬菜', address: '', account: '', day: '2027-01-01' })
    expect(hints.value).toEqual({ account: '请重新填写' })
  })

  it('asks for a secret again only if one was typed', () => {
    const { fillUntouched, toStored, form } = createFields(OPTIONS)
    fillUntouched({ account: '6222' })
    form.account = ''
    expect(toStored()).toMatchObject({ typed: { account: '' }, missing: [] })
    expect(JSON.stringify(toStored())).not.toContain('6222')
  })

  it('does not overwrite a value that others have changed since', () => {
    const before = createFields({ initialValues: LISTING })
    Object.assign(before.form, { price: '0.60', stock: '20000' })
    const { form, restore } = createFields({ initialValues: { ...LISTING, price: '0.90' } })
    restore(before.toStored()!, true)
    expect(form).toEqual({ ...LISTING, price: '0.90', stock: '20000' })
  })

  it.each([{ typed: { stock: '20000' } }, { typed: { stock: '20000', price: '0.60' } }])(
    'stops once before a price is sent that others have changed while the app was closed: $typed',
    ({ typed }) => {
      const agreedValues = ({ price }: typeof LISTING) => ({ price })
      const before = createFields({ initialValues: LISTING, agreedValues })
      Object.assign(before.form, typed)
      const now = { ...LISTING, price: '0.90' }
      const restart = (stored: StoredFields) => {
        const fields = createFields({ initialValues: now, agreedValues })
        fields.restore(stored, true)
        return fields
      }
      const { form, hints, mergeLatest } = restart(restart(before.toStored()!).toStored()!)
      expect([form.price, Object.keys(hints.value)]).toEqual(['0.90', ['price']])
      expect([mergeLatest(now), mergeLatest(now)]).toEqual([false, true])

      const corrected = restart(before.toStored()!)
      corrected.form.price = '0.95'
      expect(restart(corrected.toStored()!).hints.value).toEqual({})
    },
  )
})

it('never writes into the values that it was filled with', () => {
  const blank: { photos: string[] } = { photos: [] }
  const { form, fillUntouched } = createFields({ initialValues: blank })
  fillUntouched(blank)
  form.photos.push('a')
  expect(blank.photos).toEqual([])
})
