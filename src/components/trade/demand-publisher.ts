import type { PublicDemand } from '@/api/purchases'

type Publisher = Pick<
  PublicDemand,
  'publisherPersonal' | 'publisherName' | 'publisherCompany' | 'publisherCompanyShortName'
>

/**
 * Who has published a purchase demand: a person, or a company and its contact. `unnamed` is the name if none is known.
 */
export function publisherOf(demand: Publisher, unnamed: string): { name: string; contact: string } {
  const { publisherPersonal, publisherName, publisherCompanyShortName, publisherCompany } = demand
  if (publisherPersonal) return { name: publisherName || '个人', contact: '' }
  const company = publisherCompanyShortName || publisherCompany
  return { name: company || publisherName || unnamed, contact: (company && publisherName) || '' }
}
