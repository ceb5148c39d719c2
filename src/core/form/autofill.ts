/** What came with a chosen record goes when that does; what the user has changed since is his own. */
export function withoutBrought<Form extends object>(form: Form, brought: Partial<Form>): Partial<Form> {
  const untouched = Object.entries(brought).filter(([field, value]) => form[field as keyof Form] === value)
  return Object.fromEntries(untouched.map(([field]) => [field, ''])) as Partial<Form>
}
