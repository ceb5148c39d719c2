import { defineStore } from 'pinia'
import { computed, ref, watch } from 'vue'
import { fetchLogisticsIdentity, type LogisticsIdentity, type LogisticsRole } from '@/api/logistics'
import { fetchLogisticsUnread } from '@/api/logistics-messages'
import { createRequestTicket } from '@/core/request/request-ticket'
import { fetchFresh } from '@/core/request/write-tracker'
import { activeCompanyCode, currentStoredUserId, markSession } from '@/core/session/current-user'
import { dataEpoch } from '@/core/session/data-epoch'
import { DRIVER_TYPE_IN_MARKET, DRIVER_TYPE_TEXT } from '@/domain/logistics-const'
import { onPageReturn } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'

/** An identity is only valid for this role, and for this `owner`: a user together with a company. */
interface StoredIdentity extends LogisticsIdentity {
  role: LogisticsRole
  owner: string
}

const ROLES: readonly unknown[] = ['merchant', 'driver', 'admin'] satisfies LogisticsRole[]

export function isLogisticsRole(value: unknown): value is LogisticsRole {
  return ROLES.includes(value)
}

/** The logistics centre fetches the identity again when it is older than this. */
const FRESH_MS = 30_000

/** Who the user is to the transport service: a shipper, a driver or an administrator. */
export const useLogisticsStore = defineStore('logistics', () => {
  const role = ref<LogisticsRole>('merchant')
  /** 'IN_MARKET' or 'LONG_HAUL' for drivers, '' for all others. */
  const driverType = ref('')
  const identity = ref<StoredIdentity | null>(null)
  /** When the identity was fetched, in ms. 0: `identity` is missing, or comes from the phone's storage. */
  const fetchedAt = ref(0)
  const unread = ref(0)

  /** Whether the driver has no active vehicle. False until the identity has been fetched. */
  const lacksVehicle = computed(() => fetchedAt.value > 0 && !identity.value?.vehicleMaintained)

  /**
   * The role in which the logistics centre opens. The back end chooses it. After a restart or a change of company, the
   * user's last role counts until the back end answers. '' if there is none.
   */
  const defaultRole = ref<LogisticsRole | ''>('')

  function readStorage() {
    defaultRole.value = getStored('logistics_role')
    role.value = defaultRole.value || 'merchant'
    driverType.value = getStored('logistics_driver_type')
    const stored = getStored('logistics_identity') as StoredIdentity | ''
    identity.value = stored && stored.owner === currentOwner() && stored.role === role.value ? stored : null
    fetchedAt.value = 0
    unread.value = 0
  }
  readStorage()
  watch(dataEpoch, readStorage, { flush: 'sync' })

  function setRole(as: LogisticsRole, type: string) {
    role.value = as
    driverType.value = as === 'driver' ? type || driverType.value || DRIVER_TYPE_IN_MARKET : ''
    setStored('logistics_role', role.value)
    setStored('logistics_driver_type', driverType.value)
  }

  /** Changes the role. The identity in the former role is dropped. */
  function switchRole(as: LogisticsRole, type: string) {
    const [formerRole, formerType] = [role.value, driverType.value]
    setRole(as, type)
    if (formerRole === as && formerType === driverType.value) return
    identity.value = null
    fetchedAt.value = 0
  }

  /**
   * Changes to a role and fetches the identity if needed. Resolves even if the identity does not come. In the setup of
   * a page, call `useLogisticsRole` instead.
   */
  async function enterRole(as: LogisticsRole, { type = '', force = false } = {}): Promise<void> {
    switchRole(as, type)
    if (force || !fetchedAt.value) await fetchIdentity(as, !type)
  }

  /**
   * Changes to the role that the back end chooses. If it does not answer, or if the identity was fetched less than
   * `FRESH_MS` ago, `defaultRole` counts, or `likely` if there is none.
   */
  async function enterDefaultRole({ force = false, likely = role.value } = {}): Promise<void> {
    const fallback = defaultRole.value || likely
    const isSameSession = markSession()
    switchRole(fallback, '')
    if (force || Date.now() - fetchedAt.value > FRESH_MS) await fetchIdentity('auto', true)
    if (isSameSession()) defaultRole.value ||= fallback
  }

  const requests = createRequestTicket()

  async function fetchIdentity(as: LogisticsRole | 'auto', takesType: boolean): Promise<void> {
    const ticket = requests.begin()
    const isSameSession = markSession()
    // With a driver's type in the query, the back end would choose the driver's role.
    const query = as === 'auto' ? { role: as } : { role: as, driverType: driverType.value }
    const answer = await fetchLogisticsIdentity(query).catch(() => null)
    if (!answer || !isSameSession()) return
    if (as === 'auto' && isLogisticsRole(answer.defaultRole)) defaultRole.value = answer.defaultRole
    if (!requests.isCurrent(ticket)) return

    const newRole = as === 'auto' ? defaultRole.value || role.value : as
    const isType = Boolean(answer.driverType && DRIVER_TYPE_TEXT[answer.driverType])
    setRole(newRole, takesType && isType ? answer.driverType! : '')
    identity.value = { ...answer, role: newRole, owner: currentOwner() }
    fetchedAt.value = Date.now()
    setStored('logistics_identity', identity.value)
  }

  /** Fetches the number of unread messages. Never rejects: after a failure it is 0. */
  async function refreshUnread(): Promise<void> {
    const isSameSession = markSession()
    const count = await fetchFresh(fetchLogisticsUnread).catch(() => 0)
    if (isSameSession()) unread.value = count
  }

  return { role, defaultRole, driverType, identity, lacksVehicle, unread, enterRole, enterDefaultRole, refreshUnread }
})

function currentOwner(): string {
  return `${currentStoredUserId()} ${activeCompanyCode()}`
}

/**
 * Call this in the setup of a transport page: while the page is shown, the user acts in this role. `type` is the type
 * of driver that the page is for, if any. Await the result only where the identity is needed.
 */
export function useLogisticsRole(role: LogisticsRole, type = ''): Promise<void> {
  const { enterRole } = useLogisticsStore()
  onPageReturn(() => enterRole(role, { type }))
  return enterRole(role, { type })
}
