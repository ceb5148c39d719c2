/*
 * Loads the designed layout and the user's companies side by side as soon as it is called, and
 * derives the page's widgets from them, the user store and the onboarding status. The derived
 * values are computed, so a login or a new role changes the page without loading the layout again.
 * The layout is replaced as a whole, which is why a shallow ref is enough. When the user comes
 * back, refresh repeats what failed or may be outdated.
 */
import { computed, shallowRef } from 'vue'
import { type DiyItem, fetchDiyPage } from '@/api/diy'
import { createRequestTicket } from '@/core/request/request-ticket'
import { isLoggedIn, markSession } from '@/core/session/current-user'
import { getOnboardingStatus, recheckOnboardingStatus } from '@/core/session/onboarding-status'
import { companyToActivate, refreshAfterApproval } from '@/store/onboarding'
import { ownCompanies, useOwnCompanies } from '@/store/own-companies'
import { refreshQualityCapability } from '@/store/quality-capability'
import { loadTenantContext } from '@/store/tenant-context'
import { useUserStore } from '@/store/user'
import { archiveEntry, currentCompany, onboardingNotice, mineItems, TILLPAY_ENTRY } from './mine-items'

const MINE_PAGE_TYPE = 30

interface MineLayout {
  /** Empty if the market has published no page, or if it failed to load. */
  items: readonly DiyItem[]
  /**
   * Tells a failed load, which refresh repeats, from a market without a page, which it leaves
   * alone.
   */
  failed: boolean
}

/**
 * Shown until the first load ends. It passes through mineItems like a loaded layout, so guests
 * don't see its linkList either.
 */
const FIRST_LOOK: MineLayout = {
  items: [
    { type: 'basicInfo' },
    { type: 'myOrder', __pending: true },
    { type: 'inquiryStat', __pending: true },
    { type: 'linkList', __pending: true },
  ],
  failed: false,
}

export function useMineContent() {
  const user = useUserStore()
  const layout = shallowRef(FIRST_LOOK)
  const companies = useOwnCompanies()
  const ticket = createRequestTicket()

  const company = computed(() => currentCompany(companies.value, user.userInfo?.tenantCode))
  const archive = computed(() => (user.hasRole('market_merchant_admin') ? archiveEntry(company.value) : undefined))
  const notice = computed(() => onboardingNotice(getOnboardingStatus(), user.roles))
  // mineItems takes an empty list for a guest, so a signed-in user needs at least one entry even
  // without an archive.
  const entries = computed(() =>
    user.isLogin ? [TILLPAY_ENTRY, archive.value].filter((entry) => entry !== undefined) : [],
  )
  const items = computed(() =>
    mineItems(layout.value.items, { company: company.value, entries: entries.value, notice: notice.value }),
  )

  async function loadLayout() {
    const request = ticket.begin()
    if (isLoggedIn()) void refreshQualityCapability()
    void loadTenantContext()
    // Both outcomes become a layout, so a failed request doesn't reject here; it empties the page
    // and sets failed.
    const loaded = await fetchDiyPage({ pageType: MINE_PAGE_TYPE }).then(
      (items) => ({ items, failed: false }),
      () => ({ items: [], failed: true }),
    )
    // The page can start a second load before the first ends. Only the latest may set the layout,
    // or a slow old answer would replace a newer one.
    if (ticket.isCurrent(request)) layout.value = loaded
  }

  async function loadCompanies() {
    if (!isLoggedIn()) return
    // Taken before the await, so that a list which arrives after a change of session is dropped.
    const isSameSession = markSession()
    const former = companies.value.length
    const list = await ownCompanies.load().catch(() => null)
    if (!list || !isSameSession()) return
    // With no companies known before, a longer list is no sign of an approval: going from 0 to 2
    // refreshes nothing unless there is a company to activate, but going from 1 to 2 does.
    if ((former && former !== list.length) || companyToActivate(list)) await refreshAfterApproval()
  }

  /** Refreshes what may have changed while the user was on other pages. */
  async function refresh() {
    if (layout.value.failed) void loadLayout()
    if (isLoggedIn() && !getOnboardingStatus() && !user.userInfo?.tenantCode) void recheckOnboardingStatus()
    ownCompanies.forget()
    await loadCompanies()
  }

  void loadLayout()
  void loadCompanies()

  return {
    items,
    company,
    archive,
    notice,
    failed: computed(() => layout.value.failed),
    hasOtherCompanies: computed(() => user.isLogin && companies.value.length > 1),
    loadLayout,
    refresh,
  }
}
