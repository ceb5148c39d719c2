import { defineStore } from 'pinia'
import { computed, ref, watch } from 'vue'
import { fetchLogisticsIdentity, type LogisticsIdentity, type LogisticsRole } from '@/api/logistics'
import { fetchLogisticsUnread } from '@/api/logistics-messages'
import { currentStoredCompany, currentStoredUserId, dataEpoch, markSession } from '@/core/session/session'
import { createRequestTicket } from '@/core/request/request-ticket'
import { askAcrossWrites } from '@/core/request/write-tracker'
import { DRIVER_TYPE_IN_MARKET, DRIVER_TYPE_TEXT } from '@/domain/logistics-const'
import { onPageReturn } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'

/** An identity counts for the user, company and role that it was asked for. */
interface HeldIdentity extends LogisticsIdentity {
  role: LogisticsRole
  owner: string
}

const ROLES: readonly unknown[] = ['merchant', 'driver', 'admin'] satisfies LogisticsRole[]

export function isLogisticsRole(value: unknown): value is LogisticsRole {
  return ROLES.includes(value)
}

/** The logistics centre asks again who the user is, but not at each look. */
const SURE_FOR_MS = 30_000

/** Who the user is to the transport service: a shipper, a driver or an administrator. */
export const useLogisticsStore = defineStore('logistics', () => {
  const role = ref<LogisticsRole>('merchant')
  /** Of a driver; '' for all others. */
  const driverType = ref('')
  /** As it was last heard; null while nothing is known. */
  const identity = ref<HeldIdentity | null>(null)
  /** When it came; 0 when that was before this start of the app. */
  const heardAt = ref(0)
  const unread = ref(0)

  /** A driver without a vehicle that is switched on. Until that is sure he may well have one. */
  const lacksVehicle = computed(() => heardAt.value > 0 && !identity.value?.vehicleMaintained)

  /** In which the logistics centre shows itself: the back end's choice. '' while nothing is known. */
  const defaultRole = ref<LogisticsRole | ''>('')

  function readStorage() {
    defaultRole.value = getStored('logistics_role')
    role.value = defaultRole.value || 'merchant'
    driverType.value = getStored('logistics_driver_type')
    const held = getStored('logistics_identity') as HeldIdentity | ''
    identity.value = held && held.owner === currentOwner() && held.role === role.value ? held : null
    heardAt.value = 0
    unread.value = 0
  }
  readStorage()
  watch(dataEpoch, readStorage, { flush: 'sync' })

  function act(as: LogisticsRole, type: string) {
    role.value = as
    driverType.value = as === 'driver' ? type || driverType.value || DRIVER_TYPE_IN_MARKET : ''
    setStored('logistics_role', role.value)
    setStored('logistics_driver_type', driverType.value)
  }

  /** What is known of the user in another role counts no more. */
  function turnTo(as: LogisticsRole, type: string) {
    const [formerRole, formerType] = [role.value, driverType.value]
    act(as, type)
    if (formerRole === as && formerType === driverType.value) return
    identity.value = null
    heardAt.value = 0
  }

  /** For the setup of a page: see `useLogisticsRole`. Ends when the identity has come, or will not. */
  async function enterRole(as: LogisticsRole, { type = '', force = false } = {}): Promise<void> {
    turnTo(as, type)
    if (force || !heardAt.value) await ask(as, !type)
  }

  /** In the role that the back end names. Without its answer the one known last counts, else the likely one. */
  async function enterDefaultRole({ force = false, likely = role.value } = {}): Promise<void> {
    const known = defaultRole.value || likely
    const isSameSession = markSession()
    turnTo(known, '')
    if (force || Date.now() - heardAt.value > SURE_FOR_MS) await ask('auto', true)
    if (isSameSession()) defaultRole.value ||= known
  }

  const questions = createRequestTicket()

  async function ask(as: LogisticsRole | 'auto', takesType: boolean): Promise<void> {
    const question = questions.begin()
    const isSameSession = markSession()
    // A driver's type would already say which role the back end is to choose.
    const query = as === 'auto' ? { role: as } : { role: as, driverType: driverType.value }
    const answer = await fetchLogisticsIdentity(query).catch(() => null)
    if (!answer || !isSameSession()) return
    if (as === 'auto' && isLogisticsRole(answer.defaultRole)) defaultRole.value = answer.defaultRole
    if (!questions.isCurrent(question)) return

    const newRole = as === 'auto' ? defaultRole.value || role.value : as
    const isType = Boolean(answer.driverType && DRIVER_TYPE_TEXT[answer.driverType])
    act(newRole, takesType && isType ? answer.driverType! : '')
    identity.value = { ...answer, role: newRole, owner: currentOwner() }
    heardAt.value = Date.now()
    setStored('logistics_identity', identity.value)
  }

  /** Never rejects: without an answer nothing is waiting. */
  async function refreshUnread(): Promise<void> {
    const isSameSession = markSession()
    const count = await askAcrossWrites(fetchLogisticsUnread).catch(() => 0)
    if (isSameSession()) unread.value = count
  }

  return { role, defaultRole, driverType, identity, lacksVehicle, unread, enterRole, enterDefaultRole, refreshUnread }
})

function currentOwner(): string {
  return `${currentStoredUserId()} ${currentStoredCompany()}`
}

/**
 * For the setup of a page: the user acts in this role while it is shown, as a driver perhaps of a given type. The
 * answer is awaited only by what cannot do without the identity.
 */
export function useLogisticsRole(role: LogisticsRole, type = ''): Promise<void> {
  const { enterRole } = useLogisticsStore()
  onPageReturn(() => enterRole(role, { type }))
  return enterRole(role, { type })
}
