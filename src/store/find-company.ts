import type { OrgEntry } from '@/api/tenants'

/**
 * Finds the user's company by a text, for records and seals that lack the company's code. The text may contain more
 * than the name, or a part of the name that only one company has.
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
