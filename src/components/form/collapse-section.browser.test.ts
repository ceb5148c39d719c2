import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, reactive, ref } from 'vue'
import FywNavbar from '@/components/page/fyw-navbar.vue'
import StepBar from '@/components/page/step-bar.vue'
import { useFormCheck } from '@/core/form/form-check'
import { isRequired } from '@/core/form/validators'
import { push } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { button, expectText, tap } from '../../../tests/screen'
import CollapseSection from './collapse-section.vue'
import FormRow from './form-row.vue'

const LongForm = defineComponent(() => {
  const step = ref(0)
  const group = ref('')
  const form = reactive({ remark: '' })
  const { errors, check } = useFormCheck(form, { remark: [{ test: isRequired, msg: '请填写备注' }] }, () => {
    step.value = 1
    group.value = 'other'
  })
  const section = (name: string, title: string, content: () => unknown) =>
    h(
      CollapseSection,
      { name, title, modelValue: group.value, 'onUpdate:modelValue': (open) => (group.value = open) },
      content,
    )

  return () => [
    h(FywNavbar, { title: '发布' }),
    h(StepBar, {
      steps: ['商品信息', '更多设置'],
      modelValue: step.value,
      'onUpdate:modelValue': (at) => (step.value = at),
    }),
    h('button', { onClick: () => check() }, '提交'),
    step.value === 0
      ? h('div', { style: 'height: 3000px' })
      : [
          section('supply', '供货方式', () => h('div', { style: 'height: 3000px' }, '挂牌')),
          section('other', '其他', () =>
            h(FormRow, { label: '备注', error: errors.value.remark }, () => h('input', { 'aria-label': '备注' })),
          ),
        ],
  ]
})

startApp({ 'pages/register/index': LongForm })

it('opens the step and section of an invalid field, and only one section at a time', async () => {
  await push('/pages/register/index')
  await tap('提交')
  await expect.element(page.getByRole('alert')).toBeInViewport()
  await expect.element(button(/更多设置/)).toHaveAttribute('aria-current', 'step')

  await page.getByRole('textbox', { name: '备注' }).fill('凌晨到货')
  await tap('供货方式')
  await expectText('挂牌')
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument()

  // The section above closes. That must not scroll the tapped head out of view.
  await tap('其他')
  await expect.element(button('其他')).toBeInViewport()
  await expect.element(page.getByRole('textbox', { name: '备注' })).toHaveValue('凌晨到货')
})
