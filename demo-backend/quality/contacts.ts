/*
 * Keeps the drivers and merchants that users have saved for their bookings, and finds further ones
 * among the vehicles and companies of the market by the end of a phone number. The contacts of all
 * users share one array per market and kind, so the routes narrow it to the signed-in user before
 * they read, change or delete anything. The owner's id is stripped from the lists that are sent
 * out. New contacts go to the front, while changed ones keep their place.
 */
import { Hono } from 'hono'
import type {
  BookingDriverContact,
  BookingMerchantContact,
  LibraryDriverMatch,
  PlatformMerchantMatch,
  DriverBody,
  MerchantBody,
} from '@/api/booking-contacts'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { modelOf } from '../logistics/vehicles'
import { type Company, type Market, nameOf, perMarket, isSameId } from '../market'
import { signedIn, type Demo } from '../session'

type WithOwner<Contact> = Contact & { userId: number }

/**
 * The routes change this array in place with `unshift`, `splice` and `Object.assign`. They rely on
 * `perMarket` to return the same array whenever it is asked for the same market.
 */
export const drivers = perMarket((market): WithOwner<BookingDriverContact>[] => [
  { userId: 101, id: 7501, ...driverFields(market, 5125) },
  { userId: 101, id: 7502, driverName: '马振川', phone: '13800000005', plateNo: '冀F5D601' },
  { userId: 101, id: 7503, driverName: '卢师傅', phone: '', plateNo: '冀F5D616', modelName: '4.2米高栏货车' },
  { userId: 122, id: 7504, ...driverFields(market, 5121) },
])

export const merchants = perMarket((market): WithOwner<BookingMerchantContact>[] => [
  { userId: 105, id: 7511, traderType: 1, ...savedMerchant(market, '100101') },
  { userId: 105, id: 7512, traderType: 1, ...savedMerchant(market, '100104') },
  { userId: 105, id: 7513, traderType: 3, merchantName: '老周菜摊', contactName: '周师傅' },
  { userId: 129, id: 7514, traderType: 1, ...savedMerchant(market, '100106') },
])

/**
 * A driver named on the truck itself takes precedence over the user linked to it, separately for
 * name and phone. The vehicle must exist, while an unknown model merely leaves the three model
 * fields undefined.
 */
function driverFields(market: Market, vehicleId: number) {
  const truck = market.vehicles.find((vehicle) => vehicle.vehicleId === vehicleId)!
  const owner = market.people.find(({ userId }) => userId === truck.driverUserId)
  const model = modelOf(market, truck.modelId)
  return {
    driverName: truck.driverName ?? owner?.nickName,
    phone: truck.driverPhone ?? owner?.phonenumber,
    plateNo: truck.plateNo,
    modelId: model?.modelId,
    modelName: model?.modelName,
    vehicleType: model?.vehicleType,
  }
}

function merchantMatch(market: Market, company: Company): PlatformMerchantMatch {
  return {
    traderName: nameOf(company),
    phone: company.contactPhone,
    contactName: company.contactUserName,
    tenantCode: company.tenantCode,
    stallName: company.marketStall,
    stallCode: stallCodeOf(market, company.tenantCode),
  }
}

/**
 * Searches the stalls of all regions in order. A company with several stalls gets the code of the
 * first, and one without a stall gets undefined.
 */
export function stallCodeOf({ stalls }: Market, code: string): string | undefined {
  return stalls.flatMap((region) => region.stalls).find(({ tenantCode }) => tenantCode === code)?.resourceCode
}

function savedMerchant(market: Market, code: string) {
  const company = market.companies.find(({ tenantCode }) => tenantCode === code)!
  // Saved contacts use other names than search results for the same two values, so `traderName`
  // and `tenantCode` are renamed and everything else is taken over.
  const { traderName: merchantName, tenantCode: traderCode, ...match } = merchantMatch(market, company)
  return { ...match, merchantName, traderCode }
}

/** Whether a phone number ends with `digits`, which have to be at least four. */
function isNumberOf(phone: string | null | undefined, digits: string): boolean {
  // The minimum length matters because every text ends with the empty text: without it, an empty
  // query would list every phone number. 0030 finds 13800000030, but 030 finds nothing.
  return digits.length >= 4 && Boolean(phone?.endsWith(digits))
}

/**
 * Returns copies, so changing a returned contact's fields doesn't touch the stored one.
 */
function ownOf<Contact>(contacts: readonly WithOwner<Contact>[], owner: number) {
  return contacts.filter(({ userId }) => userId === owner).map(({ userId: _, ...contact }) => contact)
}

function remove<Contact extends { id: unknown }>(contacts: WithOwner<Contact>[], userId: number, id: string): void {
  // The owner is part of the search, so the id of someone else's contact is treated like one that
  // is already deleted.
  const index = contacts.findIndex((contact) => contact.userId === userId && isSameId(contact.id, id))
  // Has to come before the `splice`, which would take -1 as the last position and delete the wrong
  // contact.
  if (index < 0) refuse('这条记录已经删除了')
  contacts.splice(index, 1)
}

const DRIVERS = '/pages-logistics/driver/contacts/index'
const MERCHANTS = '/pages-logistics/driver/merchants/index'

export const TOUR: Tour[] = [
  { url: DRIVERS, as: '01' },
  { url: DRIVERS, as: '02', note: '空' },
  { url: DRIVERS, note: '未登录' },
  { url: MERCHANTS, as: '05' },
  { url: MERCHANTS, as: '02', note: '空' },
]

/**
 * A contact with an empty phone number ends in a space, which the expected results below contain
 * as well.
 */
const driversOf01 = (market: Market) =>
  drivers(market)
    .filter(({ userId }) => userId === 101)
    .map(({ driverName, phone }) => `${driverName} ${phone}`)

/**
 * The fallback is needed because a merchant may lack a phone number, and the template would then
 * print the word undefined.
 */
const merchantsOf05 = (market: Market) =>
  merchants(market)
    .filter(({ userId }) => userId === 105)
    .map(({ merchantName, phone }) => `${merchantName} ${phone ?? ''}`)

const GAO = '高成林 13800000044'
const MA = '马振川 13800000005'

/**
 * Each expected list starts from the initial contacts, not from what the entry before has left:
 * 贺师傅, added by the first, is absent from the second.
 */
export const WRITES: Write[] = [
  {
    url: DRIVERS,
    as: '01',
    open: '新增司机',
    fill: { 手机号: '13900000077', 姓名: '贺师傅', 车型: ['农用三轮平板'] },
    tap: ['保存'],
    look: driversOf01,
    result: ['贺师傅 13900000077', GAO, MA, '卢师傅 '],
  },
  {
    url: DRIVERS,
    as: '01',
    open: '新增司机',
    secrets: { '输手机号后 4 位，从系统司机库拉取': '0030' },
    tap: ['查找', '贾延峰 13800000030 冀F 5D603 拉取'],
    look: driversOf01,
    result: ['贾延峰 13800000030', GAO, MA, '卢师傅 '],
  },
  {
    url: DRIVERS,
    as: '01',
    open: '编辑 卢师傅',
    fill: { 手机号: '13900000077' },
    tap: ['保存修改'],
    look: driversOf01,
    result: [GAO, MA, '卢师傅 13900000077'],
  },
  { url: DRIVERS, as: '01', tap: ['删除', '删除'], look: driversOf01, result: [MA, '卢师傅 '] },
  {
    url: MERCHANTS,
    as: '05',
    open: '新增商户',
    fill: { 商户名称: '小贺菜行', 联系人电话: '13900000077', '档口/货位': 'B1-022' },
    tap: ['保存'],
    look: merchantsOf05,
    result: ['小贺菜行 13900000077', '秦记蔬菜 13800000001', '庆岭葱姜蒜 13800000021', '老周菜摊 '],
  },
  {
    url: MERCHANTS,
    as: '05',
    tap: ['删除', '删除'],
    look: merchantsOf05,
    result: ['庆岭葱姜蒜 13800000021', '老周菜摊 '],
  },
]

export const routes = new Hono<Demo>()

// ---- drivers. Without an `id`, a saved driver is identified by phone number, or else by plate number.

routes.get('/app/quality/booking/user-drivers', (c) => {
  const { userId } = signedIn(c).person
  return ok(c, ownOf(drivers(c.var.market), userId))
})

routes.post('/app/quality/booking/user-drivers', async (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  // `id` is taken out so that it can't overwrite the stored one, and `lgsDriverId` so that it
  // isn't saved.
  const { id, lgsDriverId: _, ...saved } = await c.req.json<DriverBody>()
  if (!saved.phone && !saved.plateNo) refuse('请填写司机手机号或车牌号')
  const own = drivers(market).filter((driver) => driver.userId === userId)
  // Looks for the id first, then for the phone number, and for the plate only if no phone was
  // sent. User 101 saving 13800000005 without an id therefore updates 马振川 instead of adding him
  // twice. An id that is no longer found falls through to the same search, and may end in a new
  // contact.
  const existing =
    own.find((driver) => id && isSameId(driver.id, id)) ??
    own.find(({ phone, plateNo }) => (saved.phone ? phone === saved.phone : plateNo === saved.plateNo))
  // Fields that the request leaves out keep their stored values. For a new contact, `id` and
  // `userId` come after the spread so that they win over anything in the body.
  if (existing) Object.assign(existing, saved)
  else drivers(market).unshift({ ...saved, id: market.nextId(), userId })
  return ok(c, null)
})

routes.delete('/app/quality/booking/user-drivers/:id', (c) => {
  remove(drivers(c.var.market), signedIn(c).person.userId, c.req.param('id'))
  return ok(c, null)
})

routes.get('/app/quality/booking/driver-by-phone', (c) => {
  signedIn(c)
  const { market } = c.var
  // There is one result per vehicle, so a driver with two trucks appears twice. A truck without a
  // linked user gives its vehicle id as `driverId`.
  const found = market.vehicles
    .map(({ vehicleId, driverUserId }) => ({ driverId: driverUserId ?? vehicleId, ...driverFields(market, vehicleId) }))
    .filter(({ phone }) => isNumberOf(phone, c.req.query('phone') ?? ''))
  return ok<LibraryDriverMatch[]>(c, found)
})

// ---- merchants

routes.get('/app/quality/booking/user-merchants', (c) => {
  const { userId } = signedIn(c).person
  return ok(c, ownOf(merchants(c.var.market), userId))
})

routes.post('/app/quality/booking/user-merchants', async (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const { id, ...saved } = await c.req.json<MerchantBody>()
  if (!saved.merchantName) refuse('请填写商户名称')
  // Unlike drivers, merchants are matched by id alone. Saving without an id adds a contact even if
  // the name or phone is already there, and an id that isn't found is refused, so a deleted
  // merchant doesn't come back through an edit.
  const existing = merchants(market).find((merchant) => merchant.userId === userId && isSameId(merchant.id, id))
  if (existing) Object.assign(existing, saved)
  else if (id) refuse('这条记录已经删除了')
  else merchants(market).unshift({ ...saved, id: market.nextId(), userId })
  return ok(c, null)
})

routes.delete('/app/quality/booking/user-merchants/:id', (c) => {
  remove(merchants(c.var.market), signedIn(c).person.userId, c.req.param('id'))
  return ok(c, null)
})

routes.get('/app/quality/booking/merchant-by-phone', (c) => {
  signedIn(c)
  const { market } = c.var
  // Companies without a stall in the market are left out, even if their phone number matches.
  const found = market.companies
    .filter(({ marketStall, contactPhone }) => marketStall && isNumberOf(contactPhone, c.req.query('phone') ?? ''))
    .map((company) => merchantMatch(market, company))
  return ok<PlatformMerchantMatch[]>(c, found)
})
