import { Hono } from 'hono'
import type { SignatureRecord, SignPatternState } from '@/api/signing'
import companies from '../data/companies.json'
import people from '../data/people.json'
import { fullAddress, ok } from '../envelope'
import { ownRecords, same } from '../market'
import { signedIn, type Demo } from '../session'

interface Seal extends SignatureRecord {
  userId: number
  /** What is written on it. */
  text: string
}

interface Gesture {
  userId: number
  pattern: string
  setTime: string
  locked?: boolean
}

/** Whoever trades has a signature and the seals of the own companies. */
const seals = ownRecords((): Seal[] =>
  people
    .flatMap(({ userId, nickName, tenants }) => {
      const own = companies.filter(({ tenantCode }) => tenants.some((tenant) => tenant === tenantCode))
      const signature = { userId, text: nickName, signName: '我的签名', isDefault: 1 }
      const companySeals = own.map(({ companyName }) => ({ userId, text: companyName, signName: `${companyName}公章` }))
      return own.length ? [signature, ...companySeals] : []
    })
    .map((seal, index) => ({ ...seal, signatureId: 4701 + index, status: 1 })),
)

const gestures = ownRecords((): Gesture[] => [
  { userId: 101, pattern: '0,1,2,5,8', setTime: '-40d 19:05' },
  { userId: 106, pattern: '0,3,6,7,8', setTime: '-12d 20:30', locked: true },
])

export const routes = new Hono<Demo>()

routes.get('/app/trade/signature/list', (c) => {
  const { userId } = signedIn(c).person
  const own = seals(c.var.market).filter((seal) => seal.userId === userId)
  return ok<SignatureRecord[]>(
    c,
    own.map((seal) => ({
      ...seal,
      imageUrl: fullAddress(c.req.url, `app/trade/signature/${seal.signatureId}/picture`),
    })),
  )
})

routes.get('/app/trade/signature/:id/picture', (c) => {
  const seal = seals(c.var.market).find(({ signatureId }) => same(signatureId, c.req.param('id')))
  return seal ? c.body(drawing(seal), 200, { 'Content-Type': 'image/svg+xml' }) : c.notFound()
})

routes.get('/app/trade/sign/pattern/mine', (c) => {
  const { userId } = signedIn(c).person
  const gesture = gestures(c.var.market).find((set) => set.userId === userId)
  if (!gesture) return ok<SignPatternState>(c, { configured: false })
  const { pattern, setTime, locked } = gesture
  return ok<SignPatternState>(c, { configured: true, locked, setTime, patternLen: pattern.split(',').length })
})

/** Handwriting, or the round red seal of a company. */
function drawing({ text, isDefault }: Seal): string {
  const signature = `<text x="60" y="78" font-size="36" font-family="KaiTi, STKaiti, cursive" transform="rotate(-6 60 60)">${text}</text>`
  const seal = `<g fill="#d23b3b"><circle cx="60" cy="60" r="55" fill="none" stroke="#d23b3b" stroke-width="4"/>
<path id="arc" d="M22 74A40 40 0 1 1 98 74" fill="none"/>
<text font-size="${Math.min(13, 145 / text.length)}"><textPath href="#arc" startOffset="50%">${text}</textPath></text>
<text x="60" y="74" font-size="38">★</text></g>`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" text-anchor="middle">${isDefault ? signature : seal}</svg>`
}
