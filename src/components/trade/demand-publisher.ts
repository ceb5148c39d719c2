import type { PublicDemand } from '@/api/purchases'

type Publisher = Pick<
  PublicDemand,
  'publisherPersonal' | 'publisherName' | 'publisherCompany' | 'publisherCompanyShortName'
>

/** Who looks for goods: a person, or a company with its contact. `unnamed` when nothing is known of it. */
export function publisherOf(demand: Publisher, unnamed: string): { name: string; contact: string } {
  const { publisherPersonal, publisherName, publisherCompanyShortName, publisherCompany } = demand
  if (publisherPersonal) return { name: publisherName || '个人', contact: '' }
  const company = publisherCompanyShortName || publisherCompany
  return { name: company || publisherName || unnamed, contact: (company && publisherName) || '' }
}
