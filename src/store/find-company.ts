import type { OrgEntry } from '@/api/tenants'

/**
 * Finds the user's company whose name is in a text, for records and seals that don't have its code. A short name counts
 * if it fits a single company.
 */
export function findCompanyByName(
  companies: readonly OrgEntry[],
  text: string | null | undefined,
): OrgEntry | undefined {
  if (!text) return undefined
  const named = companies.filter(({ name }) => name && text.includes(name))
  // The name of a branch contains the name of its company, so the longest one counts.
  if (named.length) return named.reduce((one, other) => (other.name.length > one.name.length ? other : one))
  const shortened = companies.filter(({ name }) => name?.includes(text))
  return shortened.length === 1 ? shortened[0] : undefined
}
