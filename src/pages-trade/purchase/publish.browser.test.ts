import { beforeEach, describe, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { deleteDrafts, fetchDraft, fetchLatestDraft, saveDraft } from '@/api/drafts'
import { createPurchase } from '@/api/purchase-form'
import type { Id } from '@/core/format/id'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand } from '@/core/request/errand'
import { PURCHASE_STATUS } from '@/domain/purchase-const'
import { relaunch } from '@/platform/pages'
import { maySeeDemand } from '../../../demo-backend/trade/demand-publishing'
import { openPagePaths, startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, lateAnswer, offline } from '../../../tests/demo'
import { button, choose, expectText, field, row, tap } from '../../../tests/screen'
import DraftPage from '../draft.page.vue'
import { forgetDraft } from '../use-draft'
import ManagePage from './manage.page.vue'
import PublishPage from './publish.page.vue'
import { newForm, purchaseBody } from './publish/form'

const PUBLISH = '/pages-trade/purchase/publish'

const { signIn } = startApp({
  'pages-trade/draft/index': DraftPage,
  'pages-trade/purchase/manage': ManagePage,
  'pages-trade/purchase/publish': PublishPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages/index/index')
  localStorage.removeItem('formDrafts') // from the previous test
})

const demand = (id: number) => demo.market.demands.find((one) => one.id === id)

it('opens the missing field of a long-term demand, and sends an unlimited quantity as 0', async () => {
  await relaunch(`${PUBLISH}?fromId=3001`)
  await expect.element(field('品种')).toHaveValue('硬粉西红柿')
  await choose('数量模式', '不限量')
  await expectText('「不限量」⇒ 这一格不用填')
  await tap('更多设置')
  await tap('采购模式与频次')
  await choose('采购模式', '长协采购')
  await tap('上一步')
  await tap(field('品种'))
  await tap('发 布')
  await expect.element(row('期望合约期(月)').getByRole('alert')).toBeVisible()

  await tap(field('期望合约期(月)'))
  await field('期望合约期(月)').fill('6')
  await tap('发 布')
  await expect.poll(currentPagePath).toBe('/pages-trade/purchase/manage')
  expect(demo.market.demands.at(-1)).toMatchObject({ quantityMode: 2, quantity: 0, agreementMonths: 6, unit: '斤' })
})

it("publishes for the user's other company, without the address of the current one", async () => {
  signIn(demo, '01')
  await relaunch(`${PUBLISH}?tenantCode=100102`)
  await expectText('发布企业：保定青垄禾农产品有限公司')
  await field('品种').fill('大白菜')
  await choose('所属类目', '蔬菜', '叶菜类', '大白菜', '确认')
  await field('采购数量').fill('500')
  await tap('发 布')
  await expect.poll(currentPagePath).toBe('/pages-trade/purchase/manage')
  await expectText('发布企业：保定青垄禾农产品有限公司')
  expect(demo.market.demands.at(-1)).toMatchObject({ tenantCode: '100102', deliveryAddrText: '' })
})

it('copies the origin to the expected source until the user changes that', async () => {
  await relaunch(PUBLISH)
  await tap('更多设置')
  await tap('产地与品质')
  await field('品种产地描述').fill('山东金乡')
  await tap('价格与交付')
  await expect.element(field('期望货源地')).toHaveValue('山东金乡')
  await field('期望货源地').fill('全国')
  await tap('产地与品质')
  await field('品种产地描述').fill('河北')
  await tap('价格与交付')
  await expect.element(field('期望货源地')).toHaveValue('全国')
})

it('keeps what the user types while units and address are loading', async () => {
  const units = lateAnswer()
  const defaultAddress = lateAnswer()
  demo.once('app/trade/unit/list', units.answer)
  demo.once('app/shop/address/default', defaultAddress.answer)
  await relaunch(PUBLISH)
  await field('品种').fill('油麦菜')
  await tap('更多设置')
  await field('收货地址').fill('东门装车')
  units.arrive()
  defaultAddress.arrive()
  await tap('上一步')
  await expect.element(row('采购数量').getByRole('button', { name: '斤' })).toBeVisible()
  await tap(field('品种'))
  await tap('更多设置')
  await expect.element(field('收货地址')).toHaveValue('东门装车')
})

it('loads the units again after a failure', async () => {
  demo.once('app/trade/unit/list', offline)
  await relaunch(PUBLISH)
  await tap('单位加载失败，点此重试')
  await expect.element(row('采购数量').getByRole('button', { name: '斤' })).toBeVisible()
})

it('restores a draft as it was left, without the address that the user has removed', async () => {
  await relaunch(PUBLISH)
  await field('品种').fill('油麦菜')
  await tap('更多设置')
  await expect.element(field('收货地址')).not.toHaveValue('')
  await field('收货地址').fill('')
  await tap('产地与品质')
  await field('品种产地描述').fill('山东金乡')
  await tap('返回')
  await tap('保存草稿并退出')
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  await relaunch(PUBLISH)
  await tap('继续填写')
  await expectText('草稿已恢复')
  await expect.element(field('收货地址')).toHaveValue('')
  await tap('产地与品质')
  await field('品种产地描述').fill('河北')
  await tap('价格与交付')
  await expect.element(field('期望货源地')).toHaveValue('山东金乡')
  await tap('上一步')
  await expect.element(field('品种')).toHaveValue('油麦菜')
})

describe('a saved draft', () => {
  const COPY = `${PUBLISH}?fromId=3001`
  const draftPage = (draftId: Id) => `${PUBLISH}?draftId=${draftId}` as const

  async function save(quantity: string): Promise<Id> {
    await field('采购数量').fill(quantity)
    await tap('保存')
    await expectText('已存草稿箱')
    return (await fetchLatestDraft('purchase'))!.draftId
  }

  /** Publishes the form without getting an answer. Returns the number of demands in the market. */
  async function publishInVain(): Promise<number> {
    demo.once('app/trade/purchase/create', lostAnswer)
    await tap('发 布')
    await expectText('网络连接失败，请检查网络后重试')
    return demo.market.demands.length
  }

  beforeEach(() => relaunch(COPY))

  it.each([
    {
      way: 'opened from the draft box',
      async openAgain(draftId: Id) {
        await relaunch(draftPage(draftId))
        await expectText('已带入草稿')
      },
    },
    {
      way: 'though the user has begun another form',
      async openAgain(draftId: Id) {
        await relaunch(PUBLISH)
        await tap('不用了')
        await field('品种').fill('大白菜')
        await relaunch(draftPage(draftId))
        await expectText('已带入草稿')
      },
    },
  ])('is recognised if it may have been published, $way', async ({ openAgain }) => {
    const draftId = await save('700')
    const published = await publishInVain()
    await openAgain(draftId)
    await tap('发 布')
    await expectText(/提交已收到/)
    expect(demo.market.demands).toHaveLength(published)
  })

  it('is not opened twice: a tap in the draft box leads back to its form', async () => {
    await save('700')
    await field('采购数量').fill('850')
    await tap('草稿箱')
    await tap(/硬粉西红柿/)
    await expect.poll(openPagePaths).toEqual([COPY])
    await expect.element(field('采购数量')).toHaveValue('850')
  })

  it('shows what another phone has saved meanwhile if the user opens it again in the draft box', async () => {
    const draftId = await save('700')
    const draft = (await fetchDraft(draftId))!
    await saveDraft({ ...draft, payload: draft.payload.replace('"700"', '"850"') }, createErrand())
    await tap('草稿箱')
    await tap(/硬粉西红柿/)
    await expect.element(field('采购数量')).toHaveValue('850')
  })

  it('opens with what was typed after the save, though the app was killed', async () => {
    const draftId = await save('700')
    await field('采购数量').fill('850')
    await relaunch(draftPage(draftId))
    await expect.element(field('采购数量')).toHaveValue('850')
  })

  it('opens with what was typed after the save, even if the form had started with the same value', async () => {
    await expect.element(field('采购数量')).toBeVisible()
    const { value } = field('采购数量').element() as HTMLInputElement
    const draftId = await save('700')
    await field('采购数量').fill(value)
    await relaunch(draftPage(draftId))
    await expect.element(field('采购数量')).toHaveValue(value)
  })

  it('opens as it was on screen if the last save has failed, though the app was killed', async () => {
    await expect.element(field('采购数量')).toBeVisible()
    const { value } = field('采购数量').element() as HTMLInputElement
    await save('700')
    await field('采购数量').fill(value) // back to what the form had started with
    demo.once('app/trade/draft/save', offline)
    await tap('保存')
    await expectText('草稿保存失败，请重试')
    await relaunch(COPY)
    await expectText('已带入草稿')
    await expect.element(field('采购数量')).toHaveValue(value)
  })

  it('opens with what was typed after the save, even without a network', async () => {
    const draftId = await save('700')
    await field('采购数量').fill('850')
    await relaunch('/pages/index/index')
    demo.once('app/trade/draft/detail', offline)
    await relaunch(draftPage(draftId))
    await expect.element(field('采购数量')).toHaveValue('850')
  })

  it('opens with a choice that the user has removed still removed, though the original demand has one', async () => {
    demand(3001)!.deliveryType = 1
    await relaunch(COPY)
    await tap('更多设置')
    await tap(row('交付方式').getByRole('button', { name: '清空' }))
    await tap('保存')
    await expectText('已存草稿箱')
    await relaunch(COPY)
    await expectText('已带入草稿')
    await expect.element(row('交付方式')).toHaveTextContent('请选择（可空）')
  })

  it('is not lost to the next goods, though the user had typed into it after the save', async () => {
    const draftId = await save('700')
    await field('采购数量').fill('710')
    await relaunch(PUBLISH)
    await tap('不用了')
    await field('品种').fill('茄子')
    await tap('保存')
    await expectText('已存草稿箱')
    expect((await fetchLatestDraft('purchase'))!.draftId).not.toBe(draftId)
    await relaunch(draftPage(draftId))
    await expect.element(field('采购数量')).toHaveValue('710')
  })

  it('is not opened twice, though the answer to the first save was lost', async () => {
    await field('采购数量').fill('700')
    demo.once('app/trade/draft/save', lostAnswer)
    await tap('保存')
    await expectText('草稿保存失败，请重试')
    await tap('草稿箱')
    await tap(/硬粉西红柿/)
    await expect.poll(openPagePaths).toEqual([COPY])
  })

  it('is only published again if the user wants that, though the app was killed after the question', async () => {
    await deleteDrafts([await save('700')]) // as another phone does once it has published the draft
    await tap('发 布')
    await tap('先不发布')
    await relaunch(COPY)
    await expect.element(field('采购数量')).toHaveValue('700')
    await tap('发 布')
    await expectText('仍要发布？')
  })

  it('appears in the draft box once it is saved, though the user has opened the box before', async () => {
    let arrive!: () => void
    const arrival = new Promise<void>((resolve) => (arrive = resolve))
    await field('采购数量').fill('700')
    demo.once('app/trade/draft/save', (send) => arrival.then(send))
    await tap('保存')
    await tap('草稿箱')
    await expectText('还没有草稿')
    arrive()
    await expectText('硬粉西红柿')
  })

  it('stays on screen after the user has deleted it, though the app was killed', async () => {
    await save('700')
    await tap('草稿箱')
    await tap('删除草稿')
    await tap('删除')
    await expectText('已删除')
    await relaunch(COPY)
    await expect.element(field('采购数量')).toHaveValue('700')
  })

  it('is deleted once it is published, though the user could not delete it before', async () => {
    await save('700')
    await tap('草稿箱')
    demo.once('app/trade/draft/delete', offline)
    await tap('删除草稿')
    await tap('删除')
    await expectText('网络连接失败，请检查网络后重试')
    await tap('返回')
    await tap('发 布')
    await expect.poll(currentPagePath).toBe('/pages-trade/purchase/manage')
    await expect.poll(() => fetchLatestDraft('purchase')).toBeNull()
  })

  it('asks before it is published again with values that another page has saved after a lost answer', async () => {
    const draftId = await save('700')
    await publishInVain()
    await relaunch(draftPage(draftId))
    await save('850')

    await relaunch(COPY)
    await tap('发 布')
    await expect.element(button('这是另一份，提交')).toBeVisible()
    await tap('取消')
  })

  it('opens as it was saved last, not as the phone remembers it from before', async () => {
    const page = draftPage(await save('700'))
    await relaunch(page)
    await expect.element(field('采购数量')).toHaveValue('700')
    await relaunch(PUBLISH) // on leaving `page`, the phone stores its form, with 700
    await tap('继续填写')
    await save('900')

    await relaunch(page)
    await expect.element(field('采购数量')).toHaveValue('900')
  })

  it('is deleted once it is published, though the app was killed after the save', async () => {
    await save('700')
    const stored = localStorage.getItem('formDrafts')!
    await relaunch('/pages/index/index')
    localStorage.setItem('formDrafts', stored) // as if the app had been killed: undoes what the form stored when it was left

    await relaunch(COPY)
    await expect.element(field('采购数量')).toHaveValue('700')
    await tap('发 布')
    await expect.poll(currentPagePath).toBe('/pages-trade/purchase/manage')
    await expect.poll(() => fetchLatestDraft('purchase')).toBeNull()
  })

  it('does not come back after the user has deleted it', async () => {
    const draftId = await save('700')
    await relaunch('/pages/index/index')
    await deleteDrafts([draftId])
    forgetDraft({ draftId })
    await relaunch(COPY)
    await expect.element(field('采购数量')).not.toHaveValue('700')
  })

  it('is recognised if it may have been published, though the user has deleted it and fills in the same again', async () => {
    const draftId = await save('700')
    const published = await publishInVain()
    await relaunch('/pages/index/index')
    await deleteDrafts([draftId])
    forgetDraft({ draftId })
    await relaunch(COPY)
    await field('采购数量').fill('700')
    await tap('发 布')
    await expectText(/提交已收到/)
    expect(demo.market.demands).toHaveLength(published)
  })
})

it('edits a rejected demand, and adds a missing address', async () => {
  demand(3012)!.deliveryAddrText = ''
  await relaunch(`${PUBLISH}?id=3012`)
  await expectText(/驳回原因：/)
  await field('采购数量').fill('700')
  await tap('更多设置')
  await field('收货地址').fill('东门装车')
  await tap('提交发布')
  await expect.poll(() => demand(3012)).toMatchObject({ quantity: 700, deliveryAddrText: '东门装车', status: 2 })
})

it('says that a change was received when the user sends it again after a lost answer', async () => {
  await relaunch(`${PUBLISH}?id=3010`)
  await field('采购数量').fill('120')
  demo.once('app/trade/purchase/update', lostAnswer)
  await tap('保存并重新提交')
  await expectText('网络连接失败，请检查网络后重试')
  expect(demand(3010)!.quantity).toBe(120)
  await tap('保存并重新提交')
  await expectText(/提交已收到/)
})

it('keeps amounts with their unit when a colleague changes it while the app is closed', async () => {
  const byKilogram = { unit: '公斤', unitId: 2, quantity: 400, listPrice: 7.2 }
  await relaunch(`${PUBLISH}?id=3010`)
  await field('采购数量').fill('9000')
  await relaunch(`${PUBLISH}?fromId=3010`)
  await field('品种').fill('新姜')
  await relaunch('/pages/index/index')
  Object.assign(demand(3010)!, byKilogram)

  await relaunch(`${PUBLISH}?id=3010`)
  await expect.element(row('采购数量')).toHaveTextContent('你填的是「9000」斤')
  await expect.element(field('采购数量')).toHaveValue('400')

  await relaunch(`${PUBLISH}?fromId=3010`)
  await expect.element(field('品种')).toHaveValue('新姜')
  await expect.element(field('采购数量')).toHaveValue('800')
  await expect.element(field('期望单价')).toHaveValue('3.6')
  await expect.element(row('期望单价')).toHaveTextContent('元 / 斤')
})

it('returns to the default values when the restored ones are discarded', async () => {
  await relaunch(PUBLISH)
  await field('品种').fill('油麦菜')
  await tap('更多设置')
  await expect.element(field('收货地址')).not.toHaveValue('')
  const home = (field('收货地址').element() as HTMLTextAreaElement).value
  await field('收货地址').fill('东门装车')
  await relaunch(PUBLISH)
  await expect.element(field('品种')).toHaveValue('油麦菜')
  await tap('清空')
  await expect.element(field('品种')).toHaveValue('')
  await expect.element(row('采购数量').getByRole('button', { name: '斤' })).toBeVisible()
  await tap('更多设置')
  await expect.element(field('收货地址')).toHaveValue(home)
})

it('shows a demand in the list once it is published again, whichever tab was open', async () => {
  demand(3010)!.status = PURCHASE_STATUS.CLOSED
  await relaunch('/pages-trade/purchase/manage?tab=ended')
  await tap('编辑')
  await field('采购数量').fill('120')
  await tap('保存并重新提交')
  await expect.poll(currentPagePath).toBe('/pages-trade/purchase/manage')
  await expect.element(page.getByRole('article').filter({ hasText: '120斤' })).toBeVisible()
})

it('no longer edits a demand that a colleague has published meanwhile', async () => {
  await relaunch(`${PUBLISH}?id=3010`)
  await field('采购数量').fill('70')
  demand(3010)!.status = PURCHASE_STATUS.OPEN // a colleague has published the demand first
  await tap('保存并重新提交')
  await expectText('正在公示，内容不能改')
  await expect.element(button('再发一次')).toBeVisible()
  await expect.element(field('采购数量')).toHaveValue(String(demand(3010)!.quantity))
})

it('keeps a demand for friends hidden from others when something else is changed', async () => {
  const terms = purchaseBody({ ...newForm(), varietyText: '油麦菜', categoryId: 10010104, unitId: 1, quantity: '800' })
  const visibility = { visibility: 1, visibleUserIds: [] }
  await createPurchase(
    { ...terms, ...visibility, submit: true, requestId: 'purchase-1', tenantCode: null },
    createErrand(),
  )
  const friendly = demo.market.demands.at(-1)!
  friendly.status = PURCHASE_STATUS.CLOSED

  await relaunch(`${PUBLISH}?id=${friendly.id}`)
  await field('采购数量').fill('900')
  await tap('保存并重新提交')
  await expect.poll(() => friendly.quantity).toBe(900)
  expect(maySeeDemand(demo.market, friendly)).toBe(false)
})

it('shows a published demand, and offers to publish it again', async () => {
  await relaunch(`${PUBLISH}?id=3001`)
  await expectText('正在公示，内容不能改')
  await expect.element(button('保存并重新提交')).not.toBeInTheDocument()
  await tap('再发一次')
  await expect.poll(currentPagePath).toBe(`${PUBLISH}?fromId=3001`)
  await expect.element(button('发 布')).toBeVisible()
})
