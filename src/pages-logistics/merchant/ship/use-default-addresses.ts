import { ref, watch } from 'vue'
import { defaultAddressFor } from '@/api/addresses'
import type { PageQuery } from '@/platform/pages'
import { useLogisticsRole, useLogisticsStore } from '@/store/logistics'
import { companyNamed } from '@/store/find-company'
import { companyActedFor, ownCompanies } from '@/store/own-companies'
import { useUserStore } from '@/store/user'
import { type DemandForm, newDemand } from './form'
import { placeFrom } from './places'
import { type Side, SIDES } from './sides'

/**
 * For the setup of the form: fills in where the user's goods are, or come to, as far as he has not done so himself. Answers
 * whether they are those of the company that he acts for, whose address book is at hand.
 */
export function useOwnPlaces(
  query: PageQuery,
  form: DemandForm,
  fill: (values: Partial<DemandForm>) => void,
): Promise<boolean> {
  const { orderId, originAddr, originContact, destAddr, selfCompany }: PageQuery = query
  const identityKnown = useLogisticsRole('merchant')
  const logistics = useLogisticsStore()
  const user = useUserStore()

  /** An order may be that of another company than he acts for, with another stall and other addresses. */
  const isOfThisCompany = orderId
    ? ownCompanies.load().then(
        (companies) => {
          const current = companyActedFor(companies, user.userInfo?.tenantCode)
          return companies.length === 1 || (current !== undefined && current === companyNamed(companies, selfCompany))
        },
        () => false,
      )
    : Promise.resolve(true)

  /** Of an order's way only one end is his, and something of the other one has come with it. */
  const isOwn: Record<Side, boolean> = {
    origin: !originAddr && (!orderId || Boolean(destAddr)),
    dest: !destAddr && (!orderId || Boolean(originAddr || originContact)),
  }

  /** What stands in the form without the user's words. */
  const known = newDemand(query)

  function fillEmpty(values: { [Field in keyof DemandForm]?: DemandForm[Field] | null }) {
    const missing = Object.entries(values).filter(([field, value]) => value && !known[field as keyof DemandForm])
    Object.assign(known, Object.fromEntries(missing))
    fill(Object.fromEntries(missing))
  }

  /** Whoever stands in an address of the book belongs there: a place that was typed does without him. */
  async function takeDefault(side: Side) {
    const { usage, fields } = SIDES[side]
    if (!(await isOfThisCompany) || !isOwn[side] || known[fields.detail]) return
    const address = await defaultAddressFor(usage)
    if (!address) return
    const typed = { ...form }
    fillEmpty(placeFrom(side, address))
    if (typed[fields.detail]) Object.assign(form, typed)
  }

  async function takeStall() {
    await identityKnown
    const { marketZone, stallNumber, name, phone } = logistics.identity ?? {}
    if (isOwn.origin) fillEmpty({ originContact: name, originPhone: phone })
    if (isOwn.origin && (await isOfThisCompany)) {
      fillEmpty({ originDetail: stallNumber })
      stall.value = { zone: marketZone ?? '', number: stallNumber?.replace(/档口$/, '') ?? '' }
    }
    await takeDefault('origin')
  }

  /** Its zone holds as long as the goods lie there. */
  const stall = ref<{ zone: string; number: string }>()
  watch(
    () => stall.value && (form.originDetail.includes(stall.value.number) ? stall.value.zone : ''),
    (originZone) => fill({ originZone }),
  )

  void takeStall()
  void takeDefault('dest')
  return isOfThisCompany
}
