/**
 * For a record that is no longer chosen: returns the fields that it had filled in, but emptied. Fields that the user
 * has changed since are left out.
 */
export function withoutBrought<Form extends object>(form: Form, brought: Partial<Form>): Partial<Form> {
  const untouched = Object.entries(brought).filter(([field, value]) => form[field as keyof Form] === value)
  return Object.fromEntries(untouched.map(([field]) => [field, ''])) as Partial<Form>
}
