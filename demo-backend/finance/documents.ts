import { Hono } from 'hono'
import type { FinanceBusiness, FinanceDocument } from '@/api/finance-loans'
import type { Tour } from '../app'
import { timeText } from '../dates'
import { fullAddress, ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { pdfOf } from '../pdf'
import { scheduleSteps } from '../scheduled-steps'
import { signedIn, type Demo } from '../session'
import { ownCompany, notifyCompany } from './access'
import { type Pledge, pledgeOf, pledgesOf } from './loans'

export const TOUR: Tour[] = [
  { url: '/pages-finance/documents/index?bizType=PLEDGE&bizId=8001', as: '06' },
  { url: '/pages-finance/documents/index?bizType=PLEDGE&bizId=8002', as: '21', note: '补正超期' },
  { url: '/pages-finance/documents/index', as: '06', note: '没有资料' },
]

interface Paper extends Omit<FinanceDocument, 'canUpload' | 'supplementOverdue'> {
  pledgeId: number
}

const KINDS = [
  { docName: '营业执照', docType: '主体资料', stage: 'APPLICATION', uploadRole: 'MERCHANT', verifyRole: 'BANK' },
  {
    docName: '采购合同',
    docType: '贸易资料',
    stage: 'APPLICATION',
    uploadRole: 'MERCHANT',
    verifyRole: 'PLATFORM, BANK',
  },
  { docName: '入库单', docType: '仓储资料', stage: 'WAREHOUSE', uploadRole: 'WAREHOUSE', verifyRole: 'PLATFORM' },
  { docName: '质押登记证明', docType: '登记资料', stage: 'REGISTER', uploadRole: 'BANK', verifyRole: 'REGISTRY' },
] as const

/** Codes of `DocumentStatus`. */
const [MISSING, SENT, SENT_BACK, VERIFIED] = [0, 1, 2, 3]

function papersFor({ pledgeId }: Pledge, firstId: number, status: number): Paper[] {
  return KINDS.map((kind, index) => {
    const fileUrl = status === VERIFIED ? `app/finance/document/${firstId + index}.pdf` : undefined
    return { ...kind, documentId: firstId + index, pledgeId, status, fileUrl }
  })
}

const papers = perMarket((market): Paper[] => {
  const [apples, ginger] = [
    papersFor(pledgeOf(market, 8001), 8501, VERIFIED),
    papersFor(pledgeOf(market, 8002), 8511, VERIFIED),
  ]
  const sentBack = { status: SENT_BACK, supplementCount: 1 }
  Object.assign(apples[1]!, sentBack, {
    rejectReason: '合同缺少盖章页',
    supplementDeadline: '+3d 18:00',
    remark: '含双方签章页',
  })
  Object.assign(ginger[0]!, sentBack, { rejectReason: '执照已过期', supplementDeadline: '-8d 18:00' })
  return [...apples, ...ginger]
})

function isLate({ status, supplementDeadline }: Paper): boolean {
  return status === SENT_BACK && Boolean(supplementDeadline && supplementDeadline < timeText())
}

function ownPledge(market: Market, tenantCode: string, bizId: unknown): Pledge {
  return (
    pledgesOf(market, tenantCode).find(({ pledgeId }) => isSameId(pledgeId, bizId)) ?? refuse('融资不存在或无权查看')
  )
}

export const routes = new Hono<Demo>()

routes.get('/app/finance/documents', (c) => {
  const { market } = c.var
  const { pledgeId } = ownPledge(market, signedIn(c).tenantCode, c.req.query('bizId'))
  const rows = papers(market).filter((paper) => paper.pledgeId === pledgeId)
  return ok(c, {
    list: rows.map(({ pledgeId: _, ...paper }): FinanceDocument => ({
      ...paper,
      fileUrl: paper.fileUrl && fullAddress(c.req.url, paper.fileUrl),
      canUpload: paper.uploadRole === 'MERCHANT' && paper.status !== VERIFIED,
      supplementOverdue: isLate({ ...paper, pledgeId }),
    })),
  })
})

routes.post('/app/finance/documents/init', (c) => {
  const { market } = c.var
  const pledge = ownPledge(market, ownCompany(c), c.req.query('bizId'))
  const isThere = papers(market).some(({ pledgeId }) => pledgeId === pledge.pledgeId)
  if (!isThere) papers(market).push(...papersFor(pledge, pledge.pledgeId * 100, MISSING))
  return ok(c, null)
})

/** Uploads a document. A simulated bank accepts it after a minute. */
routes.post('/app/finance/documents/:id/upload', async (c) => {
  const { market } = c.var
  const tenantCode = ownCompany(c)
  const { fileUrl } = await c.req.json<{ fileUrl: string }>()
  const paper = papers(market).find(({ documentId }) => isSameId(documentId, c.req.param('id'))) ?? refuse('资料不存在')
  ownPledge(market, tenantCode, paper.pledgeId)
  if (paper.uploadRole !== 'MERCHANT' || paper.status === VERIFIED) refuse('这份资料不能由您上传')
  if (isLate(paper)) refuse('补正已超期，请联系平台处理')
  Object.assign(paper, { status: SENT, fileUrl, supplementCount: 0 })
  scheduleSteps(market, () => {
    if (paper.fileUrl !== fileUrl) return
    paper.status = VERIFIED
    notifyCompany(market, tenantCode, {
      title: '融资资料已核验',
      content: `资料：${paper.docName}`,
      eventCode: 'finance.loan.document',
      businessId: paper.pledgeId,
    })
  })
  return ok(c, null)
})

routes.get('/app/finance/documents/pending', (c) => {
  const { market } = c.var
  const own = pledgesOf(market, signedIn(c).tenantCode).filter(({ pledgeId }) =>
    papers(market).some((paper) => paper.pledgeId === pledgeId && paper.status === SENT_BACK && !isLate(paper)),
  )
  return ok(c, { list: own.map(({ pledgeId }): FinanceBusiness => ({ bizType: 'PLEDGE', bizId: pledgeId })) })
})

routes.get('/app/finance/document/:file', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const paper =
    papers(market).find(({ documentId }) => `${documentId}.pdf` === c.req.param('file')) ?? refuse('资料不存在')
  const { pledgeNo } = ownPledge(market, tenantCode, paper.pledgeId)
  return c.body(pdfOf([paper.docName ?? '', `质押单 ${pledgeNo}`]), 200, { 'Content-Type': 'application/pdf' })
})
