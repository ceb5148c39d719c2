/*
 * Runs the administrators' home, statistics and permission pages in a browser against the demo
 * back end. Most tests sign in through `open` and then replace the answer to one request with
 * `once`, which must happen before the page or tap that sends it.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import HomePage from './home.page.vue'
import PermPage from './perm.page.vue'
import StatPage from './stat.page.vue'

const { user, signIn } = startApp({
  'pages-logistics/admin/home/index': HomePage,
  'pages-logistics/admin/stat/index': StatPage,
  'pages-logistics/admin/perm/index': PermPage,
})

/**
 * Returns the demo, so that a test can prepare answers after signing in and before opening a page.
 */
function open(account: string) {
  const demo = connectDemo(account)
  signIn(demo, account)
  return demo
}

it('loads no statistics until the user has permission', async () => {
  const { once } = open('06')
  // The mock records whether the statistics were requested at all. Its answer has seven merchants,
  // and seeing the last one proves that the whole ranking is shown.
  const answer = vi.fn(answering({ merchantTop: Array.from({ length: 7 }, (_, n) => ({ name: `商户${n + 1}` })) }))
  once('app/logistics/admin/stat', answer)
  await relaunch('/pages-logistics/admin/home/index')
  await expectText('暂无物流管理权限')
  expect(answer).not.toHaveBeenCalled()

  // Granting the role must load the statistics on the open page, without a reload. The prepared
  // answer is still waiting, as nothing has asked for it.
  user.setAuth({ roles: ['dispatch_admin'] })
  await expectText('商户7')
  await expectText('该区间暂无接单记录')
  await expectText('订单监控')
})

it('still offers other periods if the statistics of one could not be loaded', async () => {
  const { once } = open('10')
  await relaunch('/pages-logistics/admin/stat/index')
  await expectText('区间订单数量')
  // Set only after the first figures have loaded, so that the failure hits the switch to 全部. The
  // old figures must go, as they belong to another period, but the choice of periods must stay
  // usable.
  once('app/logistics/admin/stat', offline)
  await tap('全部')
  await expectText('统计数据暂不可用')
  await expect.element(page.getByText('区间订单数量')).not.toBeInTheDocument()
  await tap('近7天')
  await expectText('区间订单数量')
})

it('uses the layout from the back end', async () => {
  const { once } = open('10')
  // The layout has a single block with its own label. 业务构成 must then be missing, which shows that
  // the page doesn't add blocks of its own.
  once('app/home/page', answering({ items: [{ type: 'statKpi', params: { orderLabel: '今天的单' } }] }))
  await relaunch('/pages-logistics/admin/stat/index')
  await expectText('今天的单')
  await expect.element(page.getByText('业务构成')).not.toBeInTheDocument()
})

it('finds administrators, and explains how to change their permissions', async () => {
  const { once } = open('10')
  once('app/logistics/admin/perm/list', offline)
  await relaunch('/pages-logistics/admin/perm/index')
  await tap('重试')
  await expectText('系统管理员团队 (4人)')

  const field = page.getByPlaceholder('搜索姓名 / 账号 / 手机号 / 职位')
  // The spaces around 调度 must not count in the search. Later, a keyword of one space must list the
  // administrators again.
  await field.fill(' 调度 ')
  await expect.poll(() => button('查看/调整授权').elements().length).toBe(2)
  await field.fill('无此人')
  await expectText('没有匹配「无此人」的管理员，换个关键词试试')
  await field.fill(' ')
  await tap(button('查看/调整授权').first())
  await expectText('如何调整管理员授权')
  await expectText('logistics:admin:view + logistics:stat:query')
})
