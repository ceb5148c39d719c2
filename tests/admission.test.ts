import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, inject, it } from 'vitest'
import { admit, applications } from '../demo-backend/accounts/applications'
import { createDemoBackend } from '../demo-backend/app'
import { requireChromium } from '../scripts/chromium'
import { goesBack, openDemoPhone, sees } from './demo-phone'

const origin = inject('origin')
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

it(
  'a user whose application is approved while the app is open can quote, publish and sell at once',
  { timeout: 180_000 },
  async () => {
    const { market, fetch } = createDemoBackend()
    const merchant = await openDemoPhone(browser, fetch)
    const buyer = await openDemoPhone(browser, fetch)

    // While the application is under review, the merchant can look at everything, but not trade.
    await merchant.page.goto(`${origin}/?as=11`)
    await merchant.tap(['我的'])
    await sees(merchant, '入驻审核中，通过后即可发布、报价与下单')
    await merchant.tap(['发布'])
    await sees(merchant, '审核结果可在「我的 → 添加入驻」查看')
    await merchant.tap(['需求', '卖货', '硬粉西红柿', '立即报价'])
    await merchant.fillIn({ 我的报价: '2.7' })
    await merchant.tap(['提交报价'])
    await sees(merchant, '入驻申请审核中，暂不能进行该操作')
    await merchant.tap(['继续浏览'])

    // The market approves the application. With the next tap, the quote that was typed before is sent.
    admit(
      market,
      applications(market).find(({ userId }) => userId === 111)!,
    )
    await merchant.tap(['提交报价'])
    await sees(merchant, '等待采购方选定')

    // The merchant has a company now, and can publish goods for it.
    await merchant.tap(['我的'])
    await sees(merchant, '丰屿湾安禾鲜菜行', '商户中心')
    await merchant.tap(['发布', '供 发布商品 让采购商找到你'])
    await merchant.fillIn({ 商品名称: '霜打菠菜', 标价: '2.6', '库存（斤）': '800' })
    await sees(merchant, '蔬菜 / 叶菜类 / 菠菜')
    await merchant.tap(['发 布'])
    await sees(merchant, '余800斤')

    // A buyer orders them, and the merchant confirms.
    await buyer.page.goto(`${origin}/?as=02`)
    await buyer.tap(['搜索商品、店铺'])
    await buyer.fillIn({ '输入品种、商户名或采购需求关键词': '霜打菠菜' })
    await buyer.tap(['搜索', '霜打菠菜', '立即报价'])
    await buyer.fillIn({ '采购数量（斤）': '300' })
    await buyer.tap(['提交采购单'])
    await sees(buyer, '霜打菠菜')
    await goesBack(merchant, '商户中心')
    await merchant.page.getByText('待确认').click()
    await merchant.tap(['去确认', '确认成交', '确定'])
    await sees(merchant, '收款 ￥780.00')
  },
)
