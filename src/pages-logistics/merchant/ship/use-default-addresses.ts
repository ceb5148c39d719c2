import { ref, watch } from 'vue'
import { defaultAddressFor } from '@/api/addresses'
import type { PageQuery } from '@/platform/pages'
import { findCompanyByName } from '@/store/find-company'
import { useLogisticsRole, useLogisticsStore } from '@/store/logistics'
import { findActiveCompany, ownCompanies } from '@/store/own-companies'
import { useUserStore } from '@/store/user'
import { type DemandForm, newDemand } from './form'
import { patchForAddress } from './places'
import { type Side, SIDES } from './sides'

/**
 * Call this in the setup of the transport form: it fills in the addresses of the user's company. What the user has
 * typed stays.
 *
 * Resolves to true if the goods belong to the user's current company. Only then does its address book apply.
 */
export function useDefaultAddresses(
  query: PageQuery,
  form: DemandForm,
  fill: (values: Partial<DemandForm>) => void,
): Promise<boolean> {
  const { orderId, originAddr, originContact, destAddr, selfCompany }: PageQuery = query
  const identityLoaded = useLogisticsRole('merchant')
  const logistics = useLogisticsStore()
  const user = useUserStore()

  /**
   * Whether the goods belong to the current company. The goods of an order may belong to another of the user's
   * companies, which has its own stall and addresses.
   */
  const isOfThisCompany = orderId
    ? ownCompanies.load().then(
        (companies) => {
          const current = findActiveCompany(companies, user.userInfo?.tenantCode)
          return (
            companies.length === 1 || (current !== undefined && current === findCompanyByName(companies, selfCompany))
          )
        },
        () => false,
      )
    : Promise.resolve(true)

  /**
   * Whether an end of the transport gets the user's own address. For an order, `query` describes the other party's end,
   * and the user's own address goes to the remaining one.
   */
  const isOwn: Record<Side, boolean> = {
    origin: !originAddr && (!orderId || Boolean(destAddr)),
    dest: !destAddr && (!orderId || Boolean(originAddr || originContact)),
  }

  /** The form as it would be without the user's changes. */
  const defaults = newDemand(query)

  function fillEmpty(values: { [Field in keyof DemandForm]?: DemandForm[Field] | null }) {
    const missing = Object.entries(values).filter(([field, value]) => value && !defaults[field as keyof DemandForm])
    Object.assign(defaults, Object.fromEntries(missing))
    fill(Object.fromEntries(missing))
  }

  /**
   * Fills in the default address with its contact. If the user has already typed an address, the form stays as it is,
   * because the contact would be wrong there.
   */
  async function fillDefaultAddress(side: Side) {
    const { usage, fields } = SIDES[side]
    if (!(await isOfThisCompany) || !isOwn[side] || defaults[fields.detail]) return
    const address = await defaultAddressFor(usage)
    if (!address) return
    const typed = { ...form }
    fillEmpty(patchForAddress(side, address))
    if (typed[fields.detail]) Object.assign(form, typed)
  }

  async function fillStall() {
    await identityLoaded
    const { marketZone, stallNumber, name, phone } = logistics.identity ?? {}
    if (isOwn.origin) fillEmpty({ originContact: name, originPhone: phone })
    if (isOwn.origin && (await isOfThisCompany)) {
      fillEmpty({ originDetail: stallNumber })
      stall.value = { zone: marketZone ?? '', number: stallNumber?.replace(/档口$/, '') ?? '' }
    }
    await fillDefaultAddress('origin')
  }

  /** The user's stall. Its zone is filled in as long as the address contains the number of the stall. */
  const stall = ref<{ zone: string; number: string }>()
  watch(
    () => stall.value && (form.originDetail.includes(stall.value.number) ? stall.value.zone : ''),
    (originZone) => fill({ originZone }),
  )

  void fillStall()
  void fillDefaultAddress('dest')
  return isOfThisCompany
}
