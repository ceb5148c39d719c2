import { type Browser, chromium, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject, it } from 'vitest'
import { createDemoBackend } from '../demo-backend/app'
import { requireChromium } from '../scripts/chromium'
import { type DemoPhone, goesBack, openDemoPhone, sees } from './demo-phone'

const origin = inject('origin')
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

/** The amounts in this test: 500 斤 at ￥2.46 cost ￥1230.00. With ￥66.50 of freight, the total is ￥1296.50. */
it('a new merchant sells their first goods, and both sides see the same amounts', { timeout: 300_000 }, async () => {
  const market = createDemoBackend()
  const grower = await openDemoPhone(browser, market.fetch)
  const buyer = await openDemoPhone(browser, market.fetch)

  // The grower registers, and is approved at once.
  await grower.page.goto(`${origin}/#/pages/mine/index`)
  await grower.tap(['登录 / 注册', '还没有账号？注册并入驻'])
  await sees(grower, '账号信息')
  await grower.fillIn({ 请输入手机号: '13800000077' })
  await grower.tap(['获取验证码'])
  await grower.fillIn({ 短信验证码: '123456', '昵称（选填，默认用手机号）': '柳春生' })
  await grower.tap(['下一步'])
  await sees(grower, '验证码剩余')
  await grower.fillIn({ 入驻身份: ['本地种植户 自己种自己卖', '确定（1）'] })
  await grower.tap(['蔬菜', '个人'])
  await grower.fillIn({ 姓名: '柳春生' })
  await grower.page.getByRole('checkbox').check()
  await grower.tap(['提交申请'])
  await sees(grower, '入驻审核已通过')
  await grower.tap(['去登录'])
  await sees(grower, '手机号登录')
  await grower.fillIn({ 请输入手机号: '13800000077', 短信验证码: '123456' })
  await grower.page.getByRole('checkbox').check()
  await grower.tap(['登 录'])
  await grower.fillIn({ '新密码（8~20 位）': 'bocai2026', 请再次输入新密码: 'bocai2026' })
  await grower.tap(['设置密码'])

  // The grower publishes goods.
  await sees(grower, '商户中心')
  await grower.tap(['发布', '供 发布商品 让采购商找到你'])
  await grower.fillIn({ 商品名称: '霜打菠菜', 标价: '2.6', '库存（斤）': '800' })
  await sees(grower, '蔬菜 / 叶菜类 / 菠菜')
  await grower.tap(['发 布'])
  await sees(grower, '余800斤')

  // A buyer finds them, and publishes a demand for such goods.
  await buyer.page.goto(`${origin}/?as=02`)
  await buyer.tap(['搜索商品、店铺'])
  await buyer.fillIn({ '输入品种、商户名或采购需求关键词': '霜打菠菜' })
  await buyer.tap(['搜索', '霜打菠菜'])
  await sees(buyer, '￥2.60/斤', '库存：800斤', '柳春生')
  await goesBack(buyer, '查看全部', '今日在售')
  await buyer.tap(['我的'])
  await sees(buyer, '买方订单')
  await buyer.tap(['发布', '采 发布采购需求 让供应商为你报价'])
  await buyer.fillIn({ 品种: '霜打菠菜', 所属类目: ['蔬菜', '叶菜类', '菠菜', '确认'] })
  await buyer.fillIn({ 采购数量: '500', 期望单价: '2.5' })
  await buyer.tap(['发 布'])
  await sees(buyer, '未收到报价')

  // The grower sends a quote, at a slightly lower price.
  await goesBack(grower, '商户中心')
  await grower.tap(['需求', '卖货', '霜打菠菜', '立即报价'])
  await grower.page.getByText('关联后自动带入').click()
  await grower.page.getByRole('dialog').getByText('霜打菠菜').click()
  await sees(grower, '￥1300.00')
  await grower.fillIn({ 我的报价: '2.46' })
  await grower.tap(['＋ 添加费用项', '运费 平台标准'])
  await grower.fillIn({ 运费: '66.5' })
  await sees(grower, '￥1296.50')
  await grower.tap(['提交报价'])
  await sees(grower, '总价 ￥1296.50')

  // The buyer accepts the quote, and the grower confirms the order.
  await goesBack(buyer, '买方订单')
  await buyer.page.getByText('我发布的采购').click()
  await sees(buyer, '最低￥2.46')
  await buyer.tap(['查看报价'])
  await sees(buyer, '总价：￥1296.50')
  await buyer.tap(['选供应商', '柳春生', '选定成交', '确定', '查看订单'])
  await sees(buyer, '等待商户确认', '￥1,230.00', '￥1,296.50')
  await grower.tap(['我的'])
  await grower.page.getByText('待确认').click()
  await sees(grower, '货款￥1230.00', '应付金额 ￥1296.50')
  await grower.tap(['去确认', '确认成交', '确定'])
  await sees(grower, '收款 ￥1296.50')

  // The buyer pays the total of the order. The grower sees that, and ships the goods.
  await goesBack(buyer, '查看订单', '最低￥2.46', '买方订单')
  await buyer.page.getByText('待支付').click()
  await sees(buyer, '应付金额 ￥1296.50')
  await buyer.tap(['去支付'])
  await sees(buyer, '￥1296.50 直接付给卖方')
  const cashier = await openCashier(buyer, market.fetch)
  await cashier.getByText('￥1296.50').waitFor()
  await cashier.getByText('确认支付').click()
  await cashier.getByText('已支付').waitFor()
  await cashier.close()
  await sees(buyer, '已付清 · 已付 ￥1296.50')
  await goesBack(grower, '全部订单', '商户中心')
  await grower.page.getByText('待发货').click()
  await grower.tap(['去发货'])
  await sees(grower, '已付清 · 已付 ￥1296.50')
  await grower.tap(['发货', '确定'])
  await sees(grower, '待签收')

  // The buyer receives the goods, and reviews them.
  await goesBack(buyer, '全部订单', '买方订单')
  await buyer.page.getByText('待收货').click()
  await buyer.tap(['确认收货'])
  await sees(buyer, '霜打菠菜', '付清 · 已付 ￥1296.50')
  await buyer.tap(['确认签收', '确定', '评价', '4 星'])
  await buyer.fillIn({ '货物品质、交货速度、物流体验、沟通是否顺畅等': '叶子厚，过秤足' })
  await buyer.tap(['提交评价'])
  await sees(buyer, '我的评价', '叶子厚，过秤足')

  // The grower's shop has its first sales figures.
  await goesBack(grower, '全部订单', '商户中心')
  await grower.page.getByText('商户中心').click()
  await grower.tap(['近 7 天']) // midnight may have passed
  await sees(grower, '1296.5')
  await grower.page.getByText('店铺评价').click()
  await sees(grower, '叶子厚，过秤足')
  await goesBack(grower, '经营数据')
  await grower.page.getByText('商品管理').click()
  await sees(grower, '余300斤')
})

/**
 * Starts the payment, and returns the page where it is made. That page is not part of the app, but comes from the same
 * sample market.
 */
async function openCashier({ page, tap }: DemoPhone, answer: (request: Request) => Promise<Response>): Promise<Page> {
  await page.context().route('**/app/trade/pay/*', async (route) => {
    const url = route.request().url()
    if (route.request().method() === 'POST') await answer(new Request(url, { method: 'POST' }))
    await route.fulfill({ contentType: 'text/html', body: await (await answer(new Request(url))).text() })
  })
  const opened = page.context().waitForEvent('page')
  await tap(['确定'])
  return opened
}
