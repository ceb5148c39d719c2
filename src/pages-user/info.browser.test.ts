/*
 * Runs the account page in a browser against the demo back end, and checks what saving does if the
 * stored profile has changed meanwhile or cannot be read.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { fetchAccountProfile, saveAccountProfile } from '@/api/account'
import { createErrand } from '@/core/request/errand'
import { push } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, refusing } from '../../tests/demo'
import { expectText, tap } from '../../tests/screen'
import InfoPage from './info.page.vue'

const { signIn } = startApp({ 'pages-user/info/index': InfoPage })

it('saves a new name, and keeps a phone number that was changed on another phone', async () => {
  signIn(connectDemo(), '01')
  await push('/pages-user/info/index')
  await expect.element(page.getByPlaceholder('请输入手机号')).toHaveValue('13800000001')
  // Changes the stored phone number behind the open page, whose field was filled with the old one.
  // The later save must write the new name without bringing the old number back.
  await saveAccountProfile({ nickName: '秦家旺', phonenumber: '13900000001' }, createErrand())

  await page.getByPlaceholder('请输入昵称').fill('老秦')
  await tap('保存')
  await expectText('已保存')
  expect((await fetchAccountProfile())?.user).toMatchObject({ nickName: '老秦', phonenumber: '13900000001' })
})

it('says why nothing is saved if the current data cannot be loaded', async () => {
  const demo = connectDemo()
  signIn(demo, '01')
  await push('/pages-user/info/index')
  await expect.element(page.getByPlaceholder('请输入手机号')).toHaveValue('13800000001')
  await page.getByPlaceholder('请输入昵称').fill('老秦')
  // Set only after the fields are filled, so that the refusal meets the request made by saving and
  // not the first load.
  demo.once('app/account/profile', refusing('系统繁忙，请稍后再试'))
  await tap('保存')
  await expectText('系统繁忙，请稍后再试')
})
