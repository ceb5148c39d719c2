/*
 * Handles applications to join the market and to change a company's identities, from sending to
 * approval. New and resubmitted ones go through `apply`, which stores them in the market's
 * `applications` list. `admit` approves one: it creates the company, links the user to it and
 * hands over what they had saved. Identity changes are put in the same list, but wait there as
 * pending. The order of the list matters, since the newest application is taken from its end.
 */
import { Hono } from 'hono'
import type { ApplicationAnswer, ApplicationBody, IdentityChange, OnboardingApplication } from '@/api/applications'
import type { OnboardingAnswer } from '@/api/onboarding'
import type { Id } from '@/core/format/id'
import {
  APPLY_STATUS,
  businessScopeText,
  canResubmit,
  chosenIdentities,
  APPLY_TYPE_IDENTITY_CHANGE,
  needsBusinessScope,
  SUBJECT_TYPE_PERSON,
} from '@/domain/applications'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { fullAddress, ok, okPage, refuse } from '../envelope'
import { companyOf, perMarket, isSameId, type Company, type Market, type Person } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { passAddresses } from './addresses'
import { passCertificates } from './certificates'
import { identityNames } from './companies'

const ADD_TENANT = '/pages-user/enterprise/add-tenant'
const IDENTITY_PAGE = '/pages-user/enterprise/identity-change'

export const TOUR: Tour[] = [
  { url: '/pages-user/enterprise/apply' },
  { url: '/pages-user/enterprise/apply', as: '01', note: '驳回的申请、系统初始企业' },
  { url: '/pages-user/enterprise/apply', as: '02', note: '身份变更未通过' },
  { url: '/pages-user/enterprise/apply', as: '04', note: '已通过，不能变更' },
  { url: '/pages-user/enterprise/apply', as: '06', note: '身份变更审核中' },
  { url: '/pages-user/enterprise/apply', as: '11', note: '待审核' },
  { url: '/pages-user/enterprise/apply', as: '12', note: '没有企业' },
  { url: '/pages-user/enterprise/apply', as: '22', note: '身份变更已通过' },
  { url: '/pages-user/enterprise/apply', as: '24', note: '撤回的申请' },
  { url: '/pages-user/enterprise/detail?applyId=1231', as: '01', note: '已驳回' },
  { url: '/pages-user/enterprise/detail?applyId=1241', as: '06', note: '身份变更' },
  { url: '/pages-user/enterprise/detail?applyId=1011', as: '11', note: '待审核' },
  { url: '/pages-user/enterprise/detail?applyId=1', as: '01', note: '没有这条申请' },
  { url: ADD_TENANT, as: '01' },
  { url: ADD_TENANT, as: '11', note: '已有待审核的申请' },
  { url: `${ADD_TENANT}?applyId=1231`, as: '01', note: '重新提交' },
  { url: `${ADD_TENANT}?applyId=1011`, as: '11', note: '仍在审核中' },
  { url: IDENTITY_PAGE, as: '01' },
  { url: `${IDENTITY_PAGE}?tenantCode=000000`, as: '10', note: '平台企业' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/enterprise/apply',
    as: '06',
    tap: ['撤回变更 ›', '确定撤回'],
    look: statusOf(1241),
    result: APPLY_STATUS.WITHDRAWN,
  },
  {
    url: '/pages-user/enterprise/detail?applyId=1011',
    as: '11',
    tap: ['撤回申请', '确定'],
    look: statusOf(1011),
    result: APPLY_STATUS.WITHDRAWN,
  },
  {
    url: ADD_TENANT,
    as: '12',
    fill: { 入驻身份: ['经纪人（代办） 在产地替商户收货', '确定（1）'], 姓名: '周小棠' },
    tap: ['提交申请'],
    // The form is filled in for a person, so `apply` approves it at once and the status is already
    // 1.
    look: (market) => applicationLines(market, 112),
    result: ['周小棠 1'],
  },
  {
    url: `${ADD_TENANT}?applyId=1232`,
    as: '24',
    tap: ['重新提交申请'],
    // The resubmitted application 1232 keeps its place after the approved one. It belongs to a
    // company, so it waits with status 0.
    look: (market) => applicationLines(market, 124),
    result: ['丰屿湾桂兰柑橘商行 1', '保定桂兰果品有限公司 0'],
  },
  {
    url: `${IDENTITY_PAGE}?tenantCode=100101`,
    as: '01',
    fill: { 入驻身份: ['供货商 从产地给商户供货', '确定（3）'] },
    tap: ['提交审核'],
    look: (market) => applications(market).filter(({ applyTenantCode }) => applyTenantCode === '100101').length,
    result: 1,
  },
]

/**
 * Returns a function for `look`. The list must not be read right here, because `WRITES` is built
 * before the constant `applications` is set. An unknown id gives undefined.
 */
function statusOf(id: Id) {
  return (market: Market) => applications(market).find(({ applyId }) => isSameId(applyId, id))?.applyStatus
}

/** An application as it is stored. `applicationAnswer` adds the data of its company. */
export interface Application extends OnboardingApplication {
  /**
   * The user who sent the application. `applicationsOf` uses it to decide whose list it appears
   * in, and `admit` to find the person who gets the company.
   */
  userId: number
  /**
   * The identities asked for. On approval they become the `identityRoleIds` of the company.
   */
  onboardingRoleIds: Id[]
}

/** How old the app is. Companies that joined the market earlier have no application. */
const YEARS_OF_THE_APP = 5

/**
 * `TOUR` and `WRITES` open some of these by number, such as 1011, 1231, 1232 and 1241, so a
 * changed id has to be changed there too.
 */
const SAMPLE_APPLICATIONS: Application[] = [
  {
    applyId: 1011,
    userId: 111,
    applyType: '1',
    applyStatus: APPLY_STATUS.PENDING,
    subjectType: '2',
    companyName: '丰屿湾安禾鲜菜行',
    licenseNumber: '91130609MA0000302X',
    contactUserName: '许安禾',
    contactPhone: '13800000011',
    onboardingRoleIds: [11],
    marketStall: '蔬菜区A15档口',
    businessScope: '1001',
    createTime: '-1d 16:20',
  },
  {
    applyId: 1231,
    userId: 101,
    applyType: '2',
    applyStatus: APPLY_STATUS.REJECTED,
    subjectType: '3',
    companyName: '保定秦记净菜加工有限公司',
    licenseNumber: '91130609MA0000310X',
    licenseUrl: 'places/paper.svg',
    contactUserName: '秦家旺',
    contactPhone: '13800000001',
    address: '河北省保定市徐水区丰屿湾市场加工区 3 号',
    intro: '大路菜洗净切配，供食堂和快餐。',
    onboardingRoleIds: [11, 14],
    marketStall: '蔬菜区A17档口',
    businessScope: '1001',
    createTime: '-2d 09:15',
    auditTime: '-1d 10:40',
    auditRemark: '统一社会信用代码与营业执照上的不一致，请核对后重新提交。',
  },
  {
    applyId: 1232,
    userId: 124,
    applyType: '2',
    applyStatus: APPLY_STATUS.WITHDRAWN,
    subjectType: '3',
    companyName: '保定桂兰果品有限公司',
    licenseNumber: '91130609MA0000311X',
    contactUserName: '韦春兰',
    contactPhone: '13800000024',
    onboardingRoleIds: [11],
    businessScope: '1002',
    createTime: '-9d 11:05',
  },
  identityChange(1241, 106, '100103', [11, 13, 14], { applyStatus: APPLY_STATUS.PENDING, createTime: '-1d 15:30' }),
  identityChange(1242, 102, '100201', [13, 11], {
    applyStatus: APPLY_STATUS.REJECTED,
    createTime: '-6d 14:10',
    auditTime: '-5d 09:30',
    auditRemark: '商户身份需先在市场租有档口。',
  }),
  identityChange(1243, 103, '100109', [12, 15], { applyStatus: APPLY_STATUS.WITHDRAWN, createTime: '-12d 17:45' }),
  identityChange(1244, 122, '100105', [11], {
    applyStatus: APPLY_STATUS.APPROVED,
    createTime: '-40d 08:20',
    auditTime: '-38d 10:00',
  }),
]

/** All applications, also those that were approved, rejected or withdrawn. */
export const applications = perMarket((market) => [
  ...market.companies.flatMap(approvedApplication),
  ...SAMPLE_APPLICATIONS,
])

export const routes = new Hono<Demo>()

routes.get('/app/auth/onboarding-status', (c) => {
  const session = signedIn(c)
  const application = admissionOf(c.var.market, session)
  return ok<OnboardingAnswer>(c, {
    hasApply: Boolean(application),
    tenantType: application && (session.tenantCode === c.var.market.about.tenantCode ? '1' : '2'),
    subjectType: application?.subjectType ?? undefined,
    applyStatus: application?.applyStatus,
  })
})

routes.get('/app/auth/myApplies', (c) => {
  const { market } = c.var
  // `applicationsOf` builds a new array, so `reverse` puts the latest first without turning round
  // the stored list.
  const own = applicationsOf(market, signedIn(c).person).reverse()
  return okPage(
    c,
    own.map((application) => applicationAnswer(market, application, c.req.url)),
  )
})

routes.post('/app/auth/cancelApply/:id', (c) => {
  const own = applicationsOf(c.var.market, signedIn(c).person)
  // The search covers just the user's own applications, so the id of someone else's gets the same
  // answer as one that doesn't exist.
  const application = own.find(({ applyId }) => isSameId(applyId, c.req.param('id'))) ?? refuse('申请不存在')
  // An application that was approved, rejected or already withdrawn keeps its status.
  if (application.applyStatus !== APPLY_STATUS.PENDING) refuse('申请已审核，不能撤回')
  application.applyStatus = APPLY_STATUS.WITHDRAWN
  return ok(c, null)
})

routes.get('/app/auth/identities', (c) => ok(c, c.var.market.about.identities))

routes.post('/app/auth/addTenant', async (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  // A pending identity change sent by this user counts too, since it is in the same list: user 106
  // can't add a company until change 1241 is withdrawn or decided.
  if (applicationsOf(market, person).some(({ applyStatus }) => applyStatus === APPLY_STATUS.PENDING)) {
    refuse('您已有待审核的入驻申请，请等待审核结果')
  }
  return ok(c, apply(market, person, await c.req.json<ApplicationBody>()))
})

routes.post('/app/auth/resubmitApply', async (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const { applyId, ...body } = await c.req.json<ApplicationBody & { applyId: Id }>()
  const former = applicationsOf(market, person).find((one) => isSameId(one.applyId, applyId)) ?? refuse('申请不存在')
  // `canResubmit` decides by the stored status, not by anything in the request. The id is taken
  // out of the body above, so the rest has the same shape as a first application.
  if (!canResubmit(former.applyStatus)) refuse('这条申请不能重新提交')
  return ok(c, apply(market, person, body, former))
})

routes.get('/app/auth/myIdentities', (c) => {
  const session = signedIn(c)
  // An empty `tenantCode` in the query also falls back to the session's company, because of `||`.
  // If no company is found, the list is empty.
  return ok(c, companyOf(c.var.market, c.req.query('tenantCode') || session.tenantCode)?.identityRoleIds ?? [])
})

routes.post('/app/auth/identityChange', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { roleIds, applyTenantCode = session.tenantCode, ...body } = await c.req.json<IdentityChange>()
  // Looks at the applications of all users, not just this one's, so two people of the same company
  // can't have changes pending side by side.
  const isUnderWay = applications(market).some(
    (one) => one.applyTenantCode === applyTenantCode && one.applyStatus === APPLY_STATUS.PENDING,
  )
  if (isUnderWay) refuse('该企业已有待审核的身份变更')
  const review = { applyStatus: APPLY_STATUS.PENDING, createTime: timeText() }
  // The company keeps its present identities for now. The wanted ones are stored with the change,
  // in a copy of the list.
  const change = identityChange(market.nextId(), session.person.userId, applyTenantCode, [...roleIds], review)
  applications(market).push({ ...change, ...body })
  return ok(c, null)
})

/**
 * Stores a new application, or replaces `former` with its changed version. Applications of persons are approved at
 * once. Those of companies stay under review: only tests approve them, with `admit`.
 */
export function apply(
  market: Market,
  person: Person,
  { roleIds, ...body }: ApplicationBody,
  former?: Application,
): ApplicationAnswer {
  // Read the list before `admit` creates a company. The first call of `applications` adds the applications of existing
  // companies, so the new company would get a second one.
  const all = applications(market)
  // The body is spread last, so contact details from the form win over those of the person. A
  // resubmission keeps its id and type, and the earlier licence picture unless the body brings a
  // new one. A first application is of type '1' for a user without companies and '2' for a user
  // who has one.
  const application: Application = {
    applyId: former?.applyId ?? market.nextId(),
    userId: person.userId,
    applyType: former?.applyType ?? (person.tenants.length ? '2' : '1'),
    applyStatus: APPLY_STATUS.PENDING,
    contactUserName: person.nickName,
    contactPhone: person.phonenumber,
    licenseUrl: former?.licenseUrl,
    onboardingRoleIds: [...roleIds],
    createTime: timeText(),
    ...body,
  }
  if (body.subjectType === SUBJECT_TYPE_PERSON) admit(market, application)
  // Puts the new version exactly where `former` was. Without `former`, the position is the end of
  // the list, where there is nothing to remove, so the application is appended.
  all.splice(former ? all.indexOf(former) : all.length, 1, application)
  return { applyStatus: application.applyStatus }
}

/** Approves an application and creates its company. In reality, the market's staff do this, outside the app. */
export function admit(market: Market, application: Application): void {
  // The fields are picked one by one, so that the id, status and times of the application don't
  // end up in the company, which takes over everything in `body`.
  const { userId, onboardingRoleIds: roleIds, companyName, subjectType, licenseNumber } = application
  const { marketStall, businessScope, address, intro } = application
  const body = { roleIds, companyName, subjectType, licenseNumber, marketStall, businessScope, address, intro }
  // The user must already be in `market.people`. That is why registration adds the person before
  // it calls `apply`.
  const person = market.people.find((someone) => someone.userId === userId)!
  // The code links the application to its company: `applicationAnswer` uses it to look up the
  // company's data.
  application.resultTenantCode = createCompany(market, person, body as ApplicationBody)
  application.applyStatus = APPLY_STATUS.APPROVED
  application.auditTime = timeText()
}

/**
 * Adds the company, then gives the user its code, roles and permissions. For example, if `nextId`
 * gives 5001, the code is "205001". A store is created only if `needsBusinessScope` holds for the
 * chosen identities.
 */
function createCompany(market: Market, person: Person, { roleIds, ...body }: ApplicationBody): string {
  const tenantCode = String(200_000 + market.nextId()) // above the codes of the sample companies
  const sells = needsBusinessScope(market.about.identities, roleIds)
  market.companies.push({
    tenantCode,
    identityRoleIds: roleIds.map(Number),
    contactUserId: person.userId,
    contactUserName: person.nickName,
    contactPhone: person.phonenumber,
    ...body,
    address: body.address ?? '',
    store: sells ? newStore(market, body) : undefined,
  })
  // Has to come before the new code is pushed: an empty `tenants` is the sign that this is the
  // first company. With a second one, nothing is handed over.
  if (!person.tenants.length) {
    passCertificates(market, person.userId, tenantCode)
    passAddresses(market, person.userId, tenantCode)
  }
  person.tenants.push(tenantCode)
  for (const { roleKey } of chosenIdentities(market.about.identities, roleIds)) {
    // Permissions are copied from the first person who already has the role. The search comes
    // before the role is pushed, or a user who is its first holder would be found as their own
    // peer. Without a peer, the role is added but no permissions.
    const peer = market.people.find(({ roles }) => roles.includes(roleKey))
    person.roles.push(roleKey)
    person.perms.push(...(peer?.perms ?? []))
  }
  return tenantCode
}

/**
 * A new store starts with all its counts at zero and an empty `goodRate`. Its category is the text
 * of the chosen business scope.
 */
function newStore(market: Market, { companyName, businessScope }: Omit<ApplicationBody, 'roleIds'>): Company['store'] {
  return {
    storeId: market.nextId(),
    storeName: companyName,
    categoryName: businessScopeText(businessScope),
    joinYears: 0,
    dealCount: 0,
    followCount: 0,
    avgRating: 0,
    goodRate: '',
    reviewCount: 0,
  }
}

function applicationLines(market: Market, userId: number): string[] {
  const own = applications(market).filter((application) => application.userId === userId)
  return own.map(({ companyName, applyStatus }) => `${companyName} ${applyStatus}`)
}

/**
 * Keeps the stored order, on which `reverse` in the list route and `at(-1)` in `admissionOf` rely.
 * The array is new but the applications in it are the stored ones, so a changed status lasts.
 */
function applicationsOf(market: Market, { userId }: Person): Application[] {
  return applications(market).filter((application) => application.userId === userId)
}

/**
 * The application that decides whether the user may trade. Users who act for a company count as approved, even if it
 * has no application. For all others, it is the last one that they have sent to join the market.
 */
function admissionOf(market: Market, { person, tenantCode }: Session) {
  const company = companyOf(market, tenantCode)
  if (company) return { subjectType: company.subjectType, applyStatus: APPLY_STATUS.APPROVED }
  // "Last" means last in the list. A resubmitted application keeps its old place, so it doesn't
  // move past one that was added after it. Identity changes are left out, because they concern a
  // company that exists already.
  return applicationsOf(market, person)
    .filter(({ applyType }) => applyType !== APPLY_TYPE_IDENTITY_CHANGE)
    .at(-1)
}

export function isUnderReview(market: Market, session?: Session): boolean {
  // Without a session the answer is false, so a visitor doesn't count as being under review.
  return Boolean(session && admissionOf(market, session)?.applyStatus === APPLY_STATUS.PENDING)
}

function applicationAnswer(market: Market, application: Application, url: string): OnboardingApplication {
  // An identity change names its company in `applyTenantCode`, an approved application in
  // `resultTenantCode`. What the application says itself comes first below, and the company fills
  // the gaps: change 1241 has no name of its own, so it shows that of company 100103.
  const company = companyOf(market, application.applyTenantCode || application.resultTenantCode)
  return {
    ...application,
    companyName: application.companyName || company?.companyName,
    subjectType: application.subjectType || company?.subjectType,
    contactUserName: application.contactUserName || company?.contactUserName,
    licenseUrl: application.licenseUrl && fullAddress(url, application.licenseUrl),
    onboardingRoleNames: identityNames(market, application.onboardingRoleIds),
    tenantLicenseNumber: company?.licenseNumber,
    tenantBankName: company?.bankName,
    tenantContactPhone: company?.contactPhone,
    tenantAddress: company?.address,
    tenantIntro: company?.intro,
  }
}

/** The approved application of a sample company, if it has one. */
function approvedApplication(company: Company, index: number): Application[] {
  // A company without a store counts as one year old. Exactly five years still passes the check
  // below, six doesn't.
  const years = company.store?.joinYears ?? 1
  if (!company.identityRoleIds.length || years > YEARS_OF_THE_APP) return []
  const { tenantCode, companyName, subjectType, licenseNumber, contactUserId, contactUserName } = company
  // The id depends on the place in `companies`, and skipped companies leave gaps: the one at index
  // 3 gets 1204. With 2 years, the application was sent 730 days ago and approved 728 days ago.
  return [
    {
      applyId: 1201 + index,
      userId: contactUserId,
      applyType: '1',
      applyStatus: APPLY_STATUS.APPROVED,
      resultTenantCode: tenantCode,
      companyName,
      subjectType,
      licenseNumber,
      contactUserName,
      onboardingRoleIds: company.identityRoleIds,
      marketStall: company.marketStall,
      businessScope: company.businessScope,
      createTime: `-${years * 365}d 10:20`,
      auditTime: `-${years * 365 - 2}d 09:05`,
    },
  ]
}

function identityChange(
  applyId: number,
  userId: number,
  applyTenantCode: string,
  onboardingRoleIds: Id[],
  review: Pick<Application, 'applyStatus' | 'createTime' | 'auditTime' | 'auditRemark'>,
): Application {
  // Leaves out the company's name and subject type, which `applicationAnswer` adds when the change
  // is shown.
  return { applyId, userId, applyType: APPLY_TYPE_IDENTITY_CHANGE, applyTenantCode, onboardingRoleIds, ...review }
}
