import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { fetchOrgList, requestOrgSwitch, type OrgEntry } from '@/api/tenants'
import type { RequestOptions } from '@/core/request/request'
import { markSession } from '@/core/session/current-user'
import { bumpDataEpoch } from '@/core/session/data-epoch'
import { on } from '@/platform/events'
import { getStored, removeStored, setStored } from '@/platform/storage'
import { ownCompanies } from './own-companies'
import { useUserStore } from './user'

/** The companies and organisations that the user may act for, and the current one. */
export const useOrgStore = defineStore('org', () => {
  const orgs = ref<OrgEntry[]>([])
  /** '' for the view over all organisations. Users who may not use that view have '' until they first switch. */
  const currentOrgId = ref('')
  /** Whether the user may use the view over all organisations. */
  const isOwner = ref(false)

  const currentOrg = computed(() => orgs.value.find(({ id }) => String(id) === currentOrgId.value) ?? null)
  const isAggregate = computed(() => isOwner.value && currentOrgId.value === '')

  function readStorage() {
    const stored = getStored('orgs')
    orgs.value = Array.isArray(stored) ? (stored as OrgEntry[]) : []
    currentOrgId.value = getStored('orgId')
    isOwner.value = getStored('isOwner') === true
  }
  readStorage()
  on('fyw:auth:change', readStorage) // the end of a session has emptied the storage

  async function fetchOrgs() {
    const isSameSession = markSession()
    const answer = await fetchOrgList()
    if (!isSameSession()) return
    orgs.value = answer.rows
    isOwner.value = Boolean(answer.isOwner)
    setStored('orgs', orgs.value)
    setStored('isOwner', isOwner.value)
  }

  /** Changes the company that the user acts for, from the next request on. */
  async function switchTo({ id, tenantCode }: Pick<OrgEntry, 'id' | 'tenantCode'>, options?: RequestOptions) {
    const isSameSession = markSession()
    const answer = await requestOrgSwitch(id, options)
    // The answer may bring a new token. A user who has signed out meanwhile must not be signed in again by it.
    if (!isSameSession()) throw new Error('The session ended before the switch')
    useUserStore().changeCompany(tenantCode ?? undefined, answer?.token)
    currentOrgId.value = String(id)
    setStored('orgId', currentOrgId.value)
    setStored('lastOrgId', currentOrgId.value)
    bumpDataEpoch()
  }

  /**
   * Call this after a sign-in. If the same user's last session had expired, changes to the company that they had
   * switched to. After a sign-out, the back end chooses the company. Never rejects.
   */
  async function resume() {
    const last = getStored('lastOrgId')
    if (!last) return
    const companies = await ownCompanies.load().catch(() => [])
    const company = companies.find(({ id }) => String(id) === last)
    if (company && !company.current) await switchTo(company).catch(() => {})
  }

  /** Returns to the view over all organisations. */
  function clearOrg() {
    currentOrgId.value = ''
    removeStored('orgId')
    removeStored('lastOrgId')
    bumpDataEpoch()
  }

  return { orgs, currentOrgId, isOwner, currentOrg, isAggregate, fetchOrgs, switchTo, resume, clearOrg }
})
