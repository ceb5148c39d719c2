import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, push, relaunch } from '@/platform/pages'
import { qualityTests } from '../../demo-backend/quality/tests'
import { startApp } from '../../tests/app'
import { connectDemo, lostAnswer, lateAnswer } from '../../tests/demo'
import { button, expectText, field, row, tap, wait } from '../../tests/screen'
import TestPage from './test.page.vue'

const { signIn } = startApp({ 'pages-quality/test': TestPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '08')
  await relaunch('/pages/index/index')
  await push('/pages-quality/test')
})

it('keeps the typed values of each test, even if the answer for another one arrives late', async () => {
  await tap(/^JC\d+211/)
  await field('香菇').fill('6.2')
  await field('平菇').fill('61.4')
  await tap('不合格')
  await field('改判理由').fill('平菇超标')

  const late = lateAnswer()
  demo.once('app/quality/test/7205', late.answer)
  await tap(/^JC\d+205/)
  await tap(/^JC\d+211/)
  await expect.element(field('平菇')).toHaveValue('61.4')
  late.arrive()
  await wait(50)
  await expect.element(field('改判理由')).toHaveValue('平菇超标')
  expect(row('草莓').elements()).toEqual([])

  await field('平菇').fill('7')
  await expect.element(button('合格')).toHaveAttribute('aria-pressed', 'true')
  expect(row('改判理由').elements()).toEqual([])
})

it('lets the inspector choose the next test as soon as a result was sent', async () => {
  await page.getByPlaceholder('输入检测单号或溯源码').fill('jc')
  await tap(/^JC\d+210/)
  await field('沃柑').first().fill('0.51')
  await tap('提交')
  await tap('确认提交')
  await expectText('录入成功，判定已生效')
  await tap(/^JC\d+205/)
  await expect.element(field('草莓')).toHaveValue('')
  await expect.element(page.getByPlaceholder('输入检测单号或溯源码')).toHaveValue('')
  expect(button(/^JC\d+210/).elements()).toEqual([])
  expect(qualityTests(demo.market).find(({ testId }) => testId === 7210)!.testResult).toBe('2')
})

it.each([
  [
    'when they send their own',
    async () => {
      await tap('提交')
      await tap('确认提交')
    },
  ],
  [
    'when they come back to the page',
    async () => {
      await push('/pages-quality/trace')
      await back()
    },
  ],
])('tells an inspector that a colleague has already entered a result, %s', async (_, look) => {
  await tap(/^JC\d+210/)
  await field('沃柑').first().fill('0.51')
  Object.assign(
    qualityTests(demo.market).find(({ testId }) => testId === 7210)!,
    { testStatus: '20', testResult: '1' },
  )
  await look()
  await expect.element(button(/已检测 · 合格 · 待审核.*查看检测单/)).toBeVisible()
  await expect.element(button(/^JC\d+210.*待检测/)).not.toBeInTheDocument()
})

it('does not replace a result that a colleague has just entered', async () => {
  let isSent = false
  demo.once('app/quality/test/result', async (send) => {
    isSent = true
    return send()
  })
  await tap(/^JC\d+205/)
  await field('草莓').fill('6.2')
  Object.assign(
    qualityTests(demo.market).find(({ testId }) => testId === 7205)!,
    { testStatus: '20', testResult: '2' },
  )
  for (const question of [
    /^提交后立即生效，请确认结论「合格」无误/,
    /^检测单已检测 · 快检筛查不合格.*结论「合格」无误/,
  ]) {
    await tap('提交')
    await expectText(question)
    await tap('确认提交')
    await expectText(/^检测单已检测 · 快检筛查不合格 · 待审核$/)
  }
  expect(isSent).toBe(false)
})

it('asks the inspector again if the limit has changed since they confirmed', async () => {
  const test = qualityTests(demo.market).find(({ testId }) => testId === 7209)!
  await tap(/^JC\d+209/)
  await page.getByPlaceholder('检出值').fill('0.9')
  await tap('合格')
  await field('改判理由').fill('复检正常')
  await tap('提交')
  await expectText(/请确认结论「合格」无误/)
  Object.assign(test, { limitConfigured: true, limitValue: 0.5, limitUnit: 'mg/kg' })
  await tap('确认提交')
  await expectText('判定标准：未配置限量 → 合格 ≤ 0.5 mg/kg')
  await tap('知道了')
  expect(test.testResult).toBeFalsy()

  demo.once('app/quality/test/result', lostAnswer)
  for (const message of ['网络连接失败，请检查网络后重试', '提交已收到，请看当前状态']) {
    await tap('提交')
    await expectText(/请确认结论「不合格」无误/)
    await tap('确认提交')
    await expectText(message)
  }
  expect(test.testResult).toBe('2')
})

it('keeps the value of each sample when their order changes, and shows a new sample', async () => {
  const test = qualityTests(demo.market).find(({ testId }) => testId === 7211)!
  await tap(/^JC\d+211/)
  await field('香菇').fill('6.2')
  await push('/pages-quality/trace')
  test.samples.reverse()
  Object.assign(test, { testStatus: '20', testResult: '3' })
  await back()
  await expect.element(button(/已检测 · 待复检.*查看检测单/)).toBeVisible()
  await expect.element(field('香菇')).toHaveValue('6.2')
  await expect.element(field('平菇')).toHaveValue('')

  await push('/pages-quality/trace')
  test.samples.push({ sampleId: 7499, sampleName: '金针菇' })
  await back()
  await expect.element(field('金针菇')).toBeVisible()
})

it('shows no form for a test that already has a result', async () => {
  Object.assign(
    qualityTests(demo.market).find(({ testId }) => testId === 7211)!,
    { testStatus: '20', testResult: '2' },
  )
  await push('/pages-quality/test?testId=7211')
  await expect.element(button(/已检测 · .*查看检测单/)).toBeVisible()
  expect(button('提交').elements()).toEqual([])
})

it('offers the form once more if the back end wants a second result', async () => {
  const test = qualityTests(demo.market).find(({ testId }) => testId === 7211)!
  Object.assign(test, { testStatus: '20', testResult: '3' })
  await push('/pages-quality/test?testId=7211')
  await expect.element(button(/已检测 · 待复检.*查看检测单/)).toBeVisible()
  await expect.element(field('香菇')).toBeVisible()
})
