/**
 * For a record that is no longer chosen: returns the fields that it had filled in, but emptied. Fields that the user
 * has changed since are left out.
 */
export function clearAutofilled<Form extends object>(form: Form, autofilled: Partial<Form>): Partial<Form> {
  const untouched = Object.entries(autofilled).filter(([field, value]) => form[field as keyof Form] === value)
  return Object.fromEntries(untouched.map(([field]) => [field, ''])) as Partial<Form>
}
