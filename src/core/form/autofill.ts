/**
 * For a form whose fields were filled in from a record that is no longer chosen. Returns these fields with empty
 * values, but leaves out those that the user has changed since. `autofilled` are the values that came from the record.
 */
export function clearAutofilled<Form extends object>(form: Form, autofilled: Partial<Form>): Partial<Form> {
  const untouched = Object.entries(autofilled).filter(([field, value]) => form[field as keyof Form] === value)
  return Object.fromEntries(untouched.map(([field]) => [field, ''])) as Partial<Form>
}
