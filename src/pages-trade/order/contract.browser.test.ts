/*
 * Runs the contract page in a browser against the demo back end. The first test signs as the buyer
 * and then as the seller, the second loses the answer to a signature. Each test connects a demo of
 * its own, so both can start from contract 4006 unsigned.
 */
import { expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import ContractPage from './contract.page.vue'

const { signIn } = startApp({ 'pages-trade/order/contract': ContractPage })

async function sign() {
  await page.getByLabelText('登录密码').fill('fyw123456')
  await userEvent.keyboard('{Enter}')
}

it('offers the signed PDF once both sides have signed', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages-trade/order/contract?id=4006&view=buy')
  await tap('签署合同')
  await sign()
  await expectText('您已签署，等待对方签署')
  // One signature is not enough for a PDF: the button is shown, but disabled.
  await expect.element(button('下载 PDF')).toBeDisabled()

  signIn(demo, '25')
  await relaunch('/pages-trade/order/contract?id=4006&view=sell')
  await tap('签署合同')
  await sign()
  await expectText('可下载带电子签章的 PDF')
  await expect.element(button('下载 PDF')).toBeEnabled()
})

it('closes the sheet if the contract turns out to be signed already', async () => {
  const demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages-trade/order/contract?id=4006&view=buy')
  await tap('签署合同')
  // Set up only once the sheet is open, so that it meets the request from `sign`. The signature
  // arrives, and the page has to find that out from the contract.
  demo.once('app/trade/contract/sign', lostAnswer)
  await sign()
  await expectText('您已签署，等待对方签署')
  await expect.element(button('确认签署')).not.toBeInTheDocument()
})
