/*
 * Lets users open support tickets, read the replies and decide whether a solved ticket may be
 * closed. The tickets of a market are in one array, newest first, and each request sees those of
 * the signed-in user. A decision is possible only while `closeConfirmStatus` is "0", and making it
 * ends that state. Replies are kept within the ticket but sent next to it.
 */
import { Hono, type Context } from 'hono'
import type { NewTicket, Ticket, TicketDetail, TicketReply } from '@/api/tickets'
import { dayAfter } from '@/core/format/days'
import type { Tour, Write } from '../app'
import { datedNumber } from '../dates'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'

const TICKET_PAGE = '/pages-user/ticket/index'

export const TOUR: Tour[] = [
  { url: TICKET_PAGE },
  { url: TICKET_PAGE, as: '01', note: '一个等待确认关闭' },
  { url: TICKET_PAGE, as: '12', note: '还没有工单' },
]

/**
 * The text to open contains the ticket number, so it is built from yesterday's date to match the
 * `GD{-1}001` of the sample ticket.
 */
const SOLVED = {
  url: TICKET_PAGE,
  as: '01',
  open: `检测费多收了一次 已解决 ${datedNumber('GD', '001', dayAfter(-1))} 昨天早上的大白菜只检了一批，账单上有两笔检测费。`,
  // The solved ticket is the first one as long as none is added, since new tickets go to the
  // front.
  look: (market: Market) => tickets(market)[0]!.ticketStatus,
} as const

export const WRITES: Write[] = [
  {
    url: TICKET_PAGE,
    as: '12',
    open: '提交工单',
    fill: { 工单标题: '收不到验证码', 工单类型: ['交易'], 问题说明: '换了新手机号以后收不到。' },
    tap: ['提交'],
    // Joins title and type to check both at once. The type chosen as 交易 is stored as "50".
    look: (market) => tickets(market).flatMap(({ userId, title, type }) => (userId === 112 ? [title + type] : [])),
    result: ['收不到验证码50'],
  },
  { ...SOLVED, tap: ['确认关闭', '确定'], result: '50' },
  { ...SOLVED, tap: ['问题未解决', '确定'], result: '30' },
]

/**
 * The owner and the replies are kept here for the server's use, and `withoutReplies` takes them
 * off again.
 */
interface DemoTicket extends Ticket {
  userId: number
  type: string
  replies: TicketReply[]
}

/**
 * `closeConfirmStatus` is "0" while the user has to decide and "1" once they have. It is missing
 * if nobody has asked yet, as in ticket 1402.
 */
const tickets = perMarket((): DemoTicket[] => [
  {
    ticketId: 1401,
    ticketNo: 'GD{-1}001',
    userId: 101,
    type: '30',
    title: '检测费多收了一次',
    content: '昨天早上的大白菜只检了一批，账单上有两笔检测费。',
    ticketStatus: '40',
    closeConfirmStatus: '0',
    replies: [
      { replyId: 1411, content: '已核对，第二笔为重复计费。', createTime: '-1d 10:05', approveTime: '-1d 10:20' },
      { replyId: 1412, content: '重复的检测费已退回结算账户，请查收。', createTime: '-1d 15:40' },
    ],
  },
  {
    ticketId: 1402,
    ticketNo: 'GD{0}002',
    userId: 101,
    type: '10',
    title: 'A12 档口的电表不走',
    content: '凌晨开档时灯亮着，电表不走字，怕月底按估数收费，麻烦来人看看。',
    ticketStatus: '30',
    replies: [],
  },
  {
    ticketId: 1403,
    ticketNo: 'GD{-16}004',
    userId: 101,
    type: '90',
    title: '档口招牌换新名字要办什么手续',
    ticketStatus: '50',
    closeConfirmStatus: '1',
    replies: [{ replyId: 1413, content: '带营业执照到综合楼一层 3 号窗口登记即可。', approveTime: '-15d 09:10' }],
  },
])

export const routes = new Hono<Demo>()

// Tickets are sent inside a second `data`: `{ data: { data: … } }`.

routes.get('/app/portal/ticket/my', (c) => ok(c, { data: ticketsOf(c).map(withoutReplies) }))

routes.get('/app/portal/ticket/:id', (c) => {
  // A ticket that doesn't exist or belongs to another user gives null as data, not an error.
  const ticket = find(c)
  return ok<{ data: TicketDetail | null }>(c, {
    data: ticket ? { ticket: withoutReplies(ticket), replies: ticket.replies } : null,
  })
})

routes.post('/app/portal/ticket', async (c) => {
  const { market } = c.var
  const { title, content, ticketType } = await c.req.json<NewTicket>()
  const ticketId = market.nextId()
  // Added to the front, because the list is sent in the order of the array. It starts without a
  // `closeConfirmStatus`, so it can't be closed by the user yet.
  tickets(market).unshift({
    ticketId,
    ticketNo: datedNumber('GD', ticketId),
    userId: signedIn(c).person.userId,
    type: ticketType,
    title,
    content,
    ticketStatus: '10',
    replies: [],
  })
  return ok(c, null)
})

// Confirming moves the ticket to status "50", rejecting puts it back to "30".
routes.post('/app/portal/ticket/:id/confirm-close', (c) => decide(c, '50'))
routes.post('/app/portal/ticket/:id/reject-close', (c) => decide(c, '30'))

function decide(c: Context<Demo>, ticketStatus: string) {
  const ticket = find(c) ?? refuse('工单不存在')
  // Also refuses a ticket without this status, and a second decision, since the line below sets it
  // to "1".
  if (ticket.closeConfirmStatus !== '0') refuse('工单不在等待确认关闭')
  Object.assign(ticket, { ticketStatus, closeConfirmStatus: '1' })
  return ok(c, null)
}

function ticketsOf(c: Context<Demo>): DemoTicket[] {
  const { userId } = signedIn(c).person
  return tickets(c.var.market).filter((ticket) => ticket.userId === userId)
}

function find(c: Context<Demo>): DemoTicket | undefined {
  return ticketsOf(c).find(({ ticketId }) => isSameId(ticketId, c.req.param('id')))
}

/**
 * Makes a new object from the remaining fields. The stored ticket keeps its replies and owner.
 */
function withoutReplies({ replies: _, userId: _owner, ...ticket }: DemoTicket): Ticket {
  return ticket
}
