/*
 * Lets a farmer keep proofs of what they grow and where, stored in the `qualifications` of their
 * member record. The singular address serves onboarding and works on the first entry, while the
 * plural ones list, add, replace and delete entries by id. Input passes through readQualification,
 * which marks it as just sent. The tax office's answer is simulated on reading: rowOf accepts an
 * entry once it has waited long enough, so no timer is needed.
 */
import { Hono, type Context } from 'hono'
import type { FarmerQualification, QualificationInput } from '@/api/tillpay-qualifications'
import { labelOf } from '@/core/format/options'
import { CERT_TYPE_OPTIONS } from '@/domain/tillpay-qualification'
import type { Tour, Write } from '../app'
import { fileAddress, findFile } from '../common/uploads'
import { timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { isSameId, type Market } from '../market'
import type { Demo } from '../session'
import { type Member, memberOf, signedInMember, statusOf } from './members'
import type { Qualification } from './seed-qualifications'

export const TOUR: Tour[] = [
  { url: '/pages-tillpay/onboarding/qualification', as: '35' },
  { url: '/pages-tillpay/onboarding/qualification?mode=manage', as: '03' },
  { url: '/pages-tillpay/onboarding/qualification?id=9601&mode=manage', as: '03', note: '同步失败' },
  { url: '/pages-tillpay/qualification/index', as: '03' },
  { url: '/pages-tillpay/qualification/index', as: '35', note: '还没有' },
]

/**
 * Sums up each qualification of farmer 103 as a short text such as '草莓 0'. As a const it has to
 * stand above WRITES, which uses it while the module loads.
 */
const landOf103 = (market: Market) =>
  memberOf(market, 103)!.qualifications.map(({ productCategory, landArea }) => `${productCategory} ${landArea}`)

/**
 * Each result starts from the unchanged sample data: the first entry turns 菠菜 into 番茄, yet the
 * second expects 菠菜 again.
 */
export const WRITES: Write[] = [
  {
    url: '/pages-tillpay/onboarding/qualification',
    as: '03',
    fill: { 商品类别: '番茄', 证明类型: ['种养殖产地信息维护'] },
    tap: ['完成注册'],
    look: landOf103,
    result: ['番茄 6.5', '草莓 0', '苹果 12'],
  },
  {
    url: '/pages-tillpay/onboarding/qualification?id=9601&mode=manage',
    as: '03',
    fill: { '地块面积（亩）': '2.5' },
    tap: ['保存资质'],
    look: landOf103,
    result: ['菠菜 6.5', '草莓 2.5', '苹果 12'],
  },
  {
    url: '/pages-tillpay/qualification/index',
    as: '03',
    tap: ['删除', '删除'],
    look: landOf103,
    result: ['草莓 0', '苹果 12'],
  },
]

/** How long the simulated tax office takes to accept a qualification. */
const ANSWERS_AFTER_MS = 60_000

/**
 * Reading has a side effect: an entry that has waited a minute with status 0 is set to 1 in the
 * stored object. Other statuses stay until the entry is replaced.
 */
function rowOf(c: Context<Demo>, qualification: Qualification): FarmerQualification {
  const { market } = c.var
  const { fileIds, sentAt, ...fields } = qualification
  const isOpen = qualification.syncStatus === 0
  if (isOpen && sentAt <= timeText(new Date(Date.now() - ANSWERS_AFTER_MS))) qualification.syncStatus = 1
  const files = fileIds.map((id) => {
    const { name, size } = findFile(market, id)!.file
    return { id, fileUrl: fileAddress(market, id, c.req.url), fileName: name, fileSize: size }
  })
  // Read again because `fields` was copied before the status could change. Placed after
  // `...fields`, it overrides the old value.
  const { syncStatus } = qualification
  return { ...fields, syncStatus, certTypeLabel: labelOf(CERT_TYPE_OPTIONS, fields.certType), files }
}

async function readQualification(c: Context<Demo>, market: Market): Promise<Omit<Qualification, 'id'>> {
  const { attachmentUrls, ...fields } = await c.req.json<QualificationInput>()
  // Addresses without a known file are dropped, so the next check counts the files found, not the
  // addresses sent. Two unknown addresses are refused just like none.
  const fileIds = attachmentUrls.flatMap((url) => findFile(market, url)?.ossId ?? [])
  if (!fileIds.length) refuse('请至少上传一个证明材料')
  // The land area isn't checked, and 0 is accepted.
  if (!fields.productCategory || !fields.district || !fields.detailAddress) refuse('请补充商品类别和产地')
  // These values follow the spread, so a status or time in the request body has no effect.
  return { ...fields, fileIds, syncStatus: 0, failReason: undefined, sentAt: timeText() }
}

async function add(c: Context<Demo>, { qualifications }: Member) {
  const { market } = c.var
  // The entry is added only after the body has been read and accepted, so a refusal leaves the
  // list as it was.
  qualifications.push({ id: market.nextId(), ...(await readQualification(c, market)) })
}

/** Replaces a qualification as a whole. A field that the app has left out becomes empty. */
async function replace(c: Context<Demo>, { qualifications }: Member, former: Qualification) {
  // Keeps the id and the position, which matters because onboarding goes by the first entry. The
  // status returns to 0, so a failed entry is sent anew.
  qualifications[qualifications.indexOf(former)] = { id: former.id, ...(await readQualification(c, c.var.market)) }
}

/**
 * Looks only among the member's own entries, so another farmer's id is refused like an unknown
 * one.
 */
function findQualification({ qualifications }: Member, wanted: unknown) {
  return qualifications.find(({ id }) => isSameId(id, wanted)) ?? refuse('资质不存在或已删除')
}

export const routes = new Hono<Demo>()

// Answers null, not an error, for a farmer who has no qualification yet.
routes.get('/app/tillpay/qualification', (c) => {
  const [first] = signedInMember(c, 'FARMER').qualifications
  return ok(c, first ? rowOf(c, first) : null)
})

routes.post('/app/tillpay/qualification', async (c) => {
  const member = signedInMember(c, 'FARMER')
  if (!member.cards.length) refuse('请先绑定收款银行卡')
  // Submitting the onboarding form twice replaces the first entry and doesn't add a second one.
  const [first] = member.qualifications
  await (first ? replace(c, member, first) : add(c, member))
  return ok(c, statusOf(c.var.market, member))
})

routes.get('/app/tillpay/qualifications', (c) => {
  const { qualifications } = signedInMember(c, 'FARMER')
  return ok(
    c,
    qualifications.map((qualification) => rowOf(c, qualification)),
  )
})

routes.get('/app/tillpay/qualifications/:id', (c) => {
  return ok(c, rowOf(c, findQualification(signedInMember(c, 'FARMER'), c.req.param('id'))))
})

routes.post('/app/tillpay/qualifications', async (c) => {
  await add(c, signedInMember(c, 'FARMER'))
  return ok(c, null)
})

routes.put('/app/tillpay/qualifications/:id', async (c) => {
  const member = signedInMember(c, 'FARMER')
  await replace(c, member, findQualification(member, c.req.param('id')))
  return ok(c, null)
})

routes.delete('/app/tillpay/qualifications/:id', (c) => {
  const member = signedInMember(c, 'FARMER')
  // Searched before the count is checked, so an unknown id is reported as such even if only one
  // entry is left.
  const found = findQualification(member, c.req.param('id'))
  if (member.qualifications.length === 1) refuse('请至少保留一项资质')
  member.qualifications = member.qualifications.filter((other) => other !== found)
  return ok(c, null)
})
