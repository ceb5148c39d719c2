import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { fetchOrgList, requestOrgSwitch, type OrgEntry } from '@/api/tenants'
import type { RequestOptions } from '@/core/request/request'
import { bumpDataEpoch, markSession } from '@/core/session/session'
import { on } from '@/platform/events'
import { getStored, removeStored, setStored } from '@/platform/storage'
import { ownCompanies } from '@/store/own-companies'
import { useUserStore } from '@/store/user'

/** The companies and organisations that the user may act for, and the one he chose. */
export const useOrgStore = defineStore('org', () => {
  const orgs = ref<OrgEntry[]>([])
  /** '' in the view over all of them. */
  const currentOrgId = ref('')
  /** May use the view over all. */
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

  /** From the next request on, the user acts for this company. */
  async function switchTo({ id, tenantCode }: Pick<OrgEntry, 'id' | 'tenantCode'>, options?: RequestOptions) {
    const isSameSession = markSession()
    const answer = await requestOrgSwitch(id, options)
    // Whoever has signed out meanwhile must not be signed in again by this answer.
    if (!isSameSession()) throw new Error('The session ended before the switch')
    useUserStore().changeCompany(tenantCode ?? undefined, answer?.token)
    currentOrgId.value = String(id)
    setStored('orgId', currentOrgId.value)
    setStored('lastOrgId', currentOrgId.value)
    bumpDataEpoch()
  }

  /** After a new sign-in: for the company that he had turned to before. Never rejects. */
  async function resume() {
    const last = getStored('lastOrgId')
    if (!last) return
    const companies = await ownCompanies.load().catch(() => [])
    const company = companies.find(({ id }) => String(id) === last)
    if (company && !company.current) await switchTo(company).catch(() => {})
  }

  /** Back to the view over all organisations. */
  function clearOrg() {
    currentOrgId.value = ''
    removeStored('orgId')
    removeStored('lastOrgId')
    bumpDataEpoch()
  }

  return { orgs, currentOrgId, isOwner, currentOrg, isAggregate, fetchOrgs, switchTo, resume, clearOrg }
})
