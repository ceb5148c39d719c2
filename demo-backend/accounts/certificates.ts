/*
 * Keeps the certificates of companies and users, and serves them to their owners. `ownerOf` turns
 * the session into an owner key, and the routes use it to list, add and find certificates, so
 * nobody reaches those of others. New and changed certificates get status 0 and wait for a review.
 * When a user gets their first company, `passCertificates` moves their certificates to its key.
 */
import { Hono, type Context } from 'hono'
import type { CertBody, MerchantCert } from '@/api/certificates'
import type { Id } from '@/core/format/id'
import { SUBJECT_TYPE_PERSON } from '@/domain/applications'
import type { Tour, Write } from '../app'
import { fileAddress } from '../common/uploads'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'

const CERT_PAGE = '/pages-user/cert/index'

export const TOUR: Tour[] = [
  { url: CERT_PAGE },
  { url: CERT_PAGE, as: '01', note: '一项被驳回' },
  { url: CERT_PAGE, as: '11', note: '审核中也能添加' },
]

export const WRITES: Write[] = [
  {
    url: CERT_PAGE,
    as: '01',
    open: '编辑',
    fill: { 资质名称: '营业执照（副本）' },
    tap: ['保存'],
    look: (market) => namesOf(market, '100101')[0],
    result: '营业执照（副本）',
  },
  {
    url: CERT_PAGE,
    as: '06',
    tap: ['删除', '删除'],
    look: (market) => namesOf(market, '100103'),
    result: [],
  },
]

/**
 * The place in this list gives the type number, counted from 1, so a new type belongs at the end.
 * Inserting one earlier would change what the stored `certType` values mean.
 */
const TYPES = ['营业执照', '食品经营许可证', '产品检测报告', '产地证明', '商标注册证', '仓储保管资质']

interface Cert extends MerchantCert {
  /** The `tenantCode` of the company. For users without a company, their `userId`. */
  owner: string
  /** The id of an uploaded picture. Sample certificates have the path of a picture in `pictures/`. */
  fileId?: Id
}

/**
 * Business licences come first, one for each company that isn't a person, then the two extra ones.
 * Ids are given after joining, so they run on: with three licences, these get 1301 to 1303 and the
 * extras 1304 and 1305. `WRITES` relies on the licence being the first of company 100101.
 */
const certs = perMarket(({ companies }): Cert[] =>
  companies
    .filter(({ subjectType }) => subjectType !== SUBJECT_TYPE_PERSON)
    .map(({ tenantCode, licenseNumber }): Omit<Cert, 'certId'> => ({
      owner: tenantCode,
      certType: 1,
      certName: '营业执照',
      certNo: licenseNumber,
      issuer: '保定市徐水区市场监督管理局',
      auditStatus: 1,
      fileId: 'places/paper.svg',
    }))
    .concat(
      {
        owner: '100101',
        certType: 2,
        certName: '食品经营许可证',
        certNo: 'JY11306090000101',
        validEnd: '-20d',
        auditStatus: 2,
        auditRemark: '许可证已过有效期，请上传新证。',
        fileId: 'places/paper.svg',
      },
      { owner: '100101', certType: 9, certName: '放心菜示范档口', auditStatus: 0, fileId: 'places/paper.svg' },
    )
    .map((cert, index) => ({ ...cert, certId: 1301 + index })),
)

export const routes = new Hono<Demo>()

routes.get('/app/trade/merchant-cert/types', (c) =>
  ok(
    c,
    TYPES.map((dictLabel, index) => ({ dictValue: String(index + 1), dictLabel })),
  ),
)

routes.get('/app/trade/merchant-cert/list', (c) => {
  const { market } = c.var
  const own = certs(market).filter(({ owner }) => owner === ownerOf(c))
  return ok<MerchantCert[]>(
    c,
    own.map((cert) => ({
      ...cert,
      certUrl: fileAddress(market, cert.fileId!, c.req.url),
    })),
  )
})

routes.post('/app/trade/merchant-cert', async (c) => {
  const { market } = c.var
  const body = await c.req.json<CertBody>()
  // The owner, id and status come after the spread, so values for them in the body have no effect.
  certs(market).push({ ...body, certId: market.nextId(), owner: ownerOf(c), auditStatus: 0 })
  return ok(c, null)
})

/** A certificate that was changed has to be reviewed again. */
routes.put('/app/trade/merchant-cert', async (c) => {
  const { certId, certType, certName, certNo, validEnd, fileId } = await c.req.json<CertBody & { certId: Id }>()
  // Copies just the named fields, so the owner stays as it is. An `auditRemark` from an earlier
  // review isn't touched.
  Object.assign(find(c, certId), { certType, certName, certNo, validEnd, fileId, auditStatus: 0 })
  return ok(c, null)
})

routes.delete('/app/trade/merchant-cert/:id', (c) => {
  const all = certs(c.var.market)
  // `find` refuses an id that isn't among the user's own, so `indexOf` gets an object that is in
  // the list.
  all.splice(all.indexOf(find(c, c.req.param('id'))), 1)
  return ok(c, null)
})

function ownerOf(c: Context<Demo>): string {
  const { person, tenantCode } = signedIn(c)
  // Numbers become text here, because owners are compared with `===`. User 112 without a company
  // has the key "112".
  return tenantCode || String(person.userId)
}

/** Called when a user gets their first company: it takes over the certificates that they have uploaded before. */
export function passCertificates(market: Market, userId: Id, tenantCode: string): void {
  // Changes the stored certificates in place. Afterwards none is left under the user's own id.
  for (const cert of certs(market)) if (cert.owner === String(userId)) cert.owner = tenantCode
}

function find(c: Context<Demo>, id: Id): Cert {
  const own = certs(c.var.market).filter(({ owner }) => owner === ownerOf(c))
  // A certificate of another owner is answered like one that doesn't exist.
  return own.find(({ certId }) => isSameId(certId, id)) ?? refuse('资质不存在或已删除')
}

function namesOf(market: Market, company: string) {
  return certs(market).flatMap(({ owner, certName }) => (owner === company ? [certName] : []))
}
