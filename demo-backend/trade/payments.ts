/*
 * Takes payments for orders, either as cash that the seller enters or through a small HTML payment
 * page. The start request books cash at once, or answers with the address of the page, whose form
 * posts back to the same address. Both ways end in `settle`, which changes the order in the
 * market. No charge is stored: `chargedOrder` finds the order again from the number, and the app
 * learns the outcome by asking for `payStatus`.
 */
import { Hono } from 'hono'
import { renderSVG } from 'uqr'
import type { PayStart } from '@/api/payments'
import type { Id } from '@/core/format/id'
import { formatYuan } from '@/core/format/numbers'
import { escapeHtml } from '@/core/format/text'
import type { Write } from '../app'
import { fullAddress, ok, refuse } from '../envelope'
import type { Market } from '../market'
import { signedIn, type Demo } from '../session'
import { stepsOf } from './order-steps'
import { type DemoOrder, isPayable, allowedActions, ownOrder, settle, unpaidOf } from './orders'

const CASH = 1
const WECHAT = 2
/** The account that can't pay with WeChat: the last two digits of its phone number. */
const WITHOUT_WECHAT = '28'

export const WRITES: Write[] = [
  {
    url: '/pages-trade/order/detail?id=4004&view=sell',
    as: '01',
    open: '收款 ￥4350.00',
    tap: ['现金', '确定'],
    look: (market) => stepsOf(market, 4004),
    result: [4350, '登记收款', '确认成交', '提交订单'],
  },
]

export const routes = new Hono<Demo>()

// Must stay above the route for `/app/trade/pay/:chargeNo`, whose pattern also matches this
// address. Hono takes the first handler that answers, and `chargedOrder` would refuse "options" as
// a number.
routes.get('/app/trade/pay/options', (c) => {
  const hasWechat = !signedIn(c).person.phonenumber.endsWith(WITHOUT_WECHAT)
  return ok(c, {
    options: [
      { payType: WECHAT, label: '微信', enabled: hasWechat },
      { payType: 3, label: '支付宝', enabled: true },
    ],
    tip: hasWechat ? undefined : '微信支付维护中，请用支付宝',
  })
})

/**
 * Starts a payment of all that is unpaid. Only the seller can enter cash: it is booked at once. All other payments are
 * made on a payment page. Buyer and seller share it, since the `chargeNo` in its address depends only on the order.
 */
routes.post('/app/trade/order/pay/start', async (c) => {
  const { market } = c.var
  const { orderId, payType } = await c.req.json<{ orderId: Id; payType: number }>()
  const { order, side } = ownOrder(c, orderId)
  // Has to come before the check of the actions: a fully paid order allows neither `canPay` nor
  // `canCollect`, so it would be refused instead of reported as paid.
  if (order.payStatus === 2) return ok<PayStart>(c, { paid: true })
  const { canPay, canCollect } = allowedActions(order, side)
  if (!canPay && !canCollect) refuse('这笔订单现在不能付款')
  if (payType === CASH) {
    if (side === 'buy') refuse('现金请当面交给卖方，由卖方登记')
    settle(market, order, { side, person: signedIn(c).person }, 'CASH')
    return ok<PayStart>(c, { paid: true })
  }
  const chargeNo = `ZF${order.id}`
  return ok<PayStart>(c, {
    chargeNo,
    payAmount: unpaidOf(order),
    jumpUrl: fullAddress(c.req.url, `app/trade/pay/${chargeNo}`),
    qrImage: side === 'sell' ? fullAddress(c.req.url, `app/trade/pay/${chargeNo}/code`) : undefined,
  })
})

routes.get('/app/trade/order/pay/check', (c) => {
  signedIn(c)
  return ok(c, { paid: chargedOrder(c.var.market, c.req.query('chargeNo')).payStatus === 2 })
})

function chargedOrder({ orders }: Market, chargeNo: string | undefined): DemoOrder {
  // Builds the number from the ids instead of parsing `chargeNo`: order 4004 is found by "ZF4004",
  // and a missing number matches nothing and is refused.
  return orders.find(({ id }) => `ZF${id}` === chargeNo) ?? refuse('支付单不存在')
}

// ---- the payment page, which opens outside the app

routes.get('/app/trade/pay/:chargeNo', (c) => {
  const order = chargedOrder(c.var.market, c.req.param('chargeNo'))
  // Comes first because `isPayable` is false for paid orders too, which would then be shown as
  // closed.
  if (order.payStatus === 2) return c.html(page('已支付', '请返回丰屿湾市场查看订单。'))
  if (!isPayable(order)) return c.html(page('订单已关闭', '无需付款。'))
  const buttons = `<form method="post"><button>确认支付</button></form>
<form method="post" action="?cancel=1"><button class="plain">放弃支付</button></form>`
  return c.html(page(formatYuan(unpaidOf(order)), `订单 ${order.bizNo}`, buttons))
})

routes.post('/app/trade/pay/:chargeNo', (c) => {
  const order = chargedOrder(c.var.market, c.req.param('chargeNo'))
  if (c.req.query('cancel')) return c.html(page('未支付', '请返回丰屿湾市场。'))
  // Checked again, since the order may have changed while the page was open. A form sent twice
  // books once: after the first time nothing is unpaid.
  if (isPayable(order)) settle(c.var.market, order, { side: 'buy' }, 'ONLINE')
  // With 303 the browser loads the page by GET, so reloading it doesn't send the form again.
  return c.redirect(c.req.path, 303)
})

routes.get('/app/trade/pay/:chargeNo/code', (c) =>
  c.body(renderSVG(c.req.url.replace(/\/code$/, '')), 200, { 'Content-Type': 'image/svg+xml' }),
)

/**
 * `title` and `text` are escaped, but `buttons` goes in as markup, so pass only fixed HTML there.
 */
function page(title: string, text: string, buttons = ''): string {
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>示例收银台</title>
<style>body{margin:20vh 24px;font:16px sans-serif;text-align:center}h1{font-size:40px}
button{width:100%;height:48px;margin-top:12px;border:0;border-radius:24px;background:#0e8e4e;color:#fff;font-size:17px}
.plain{background:#eee;color:#333}</style>
<p>示例收银台</p><h1>${escapeHtml(title)}</h1><p>${escapeHtml(text)}</p>${buttons}</html>`
}
