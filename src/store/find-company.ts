import type { OrgEntry } from '@/api/tenants'

/**
 * The one of the user's companies that a record or a seal bears the name of. Records tell no codes, and some only a short
 * name, which counts where it fits one alone.
 */
export function companyNamed(companies: readonly OrgEntry[], text: string | null | undefined): OrgEntry | undefined {
  if (!text) return undefined
  const named = companies.filter(({ name }) => name && text.includes(name))
  // A branch bears the name of its company, too.
  if (named.length) return named.reduce((one, other) => (other.name.length > one.name.length ? other : one))
  const shortened = companies.filter(({ name }) => name?.includes(text))
  return shortened.length === 1 ? shortened[0] : undefined
}
