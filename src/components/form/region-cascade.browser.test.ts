/*
 * Runs the region picker against a demo back end and checks what it shows, fetches and emits.
 * Handlers passed to `once` each answer a single request for `CHILDREN`, in the order in which
 * they were added; later requests get the normal answer. So the moment at which a test adds one
 * decides which level it affects.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import { answering, connectDemo, lateAnswer, type Send, serverError } from '../../../tests/demo'
import { button, expectText, tap, wait } from '../../../tests/screen'
import RegionCascade from './region-cascade.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'
import '@/app/styles/page-elements.css'

const CHILDREN = 'app/region/children'

const props = ref({})
const changed = vi.fn()

const show = () => render(() => h(RegionCascade, { ...props.value, onChange: changed }))

beforeEach(() => {
  props.value = {}
  changed.mockClear()
})

it('chooses province, city and district, and fetches no regions before', async () => {
  // Passes the request on unchanged, and only records that it was made.
  const provinces = vi.fn((send: Send) => send())
  connectDemo('01').once(CHILDREN, provinces)
  show()
  await expect.element(button('请选择省 / 市 / 区县')).toBeVisible()
  expect(provinces).not.toHaveBeenCalled()
  await tap('请选择省 / 市 / 区县')
  for (const name of ['河北省', '保定市', '徐水区', '确认']) await tap(name)
  // Compares all calls, so the taps on the three levels must not emit anything; only 确认 does.
  expect(changed.mock.calls).toEqual([
    [
      {
        provinceCode: '37',
        cityCode: '84',
        districtCode: '96',
        zipCode: '130609',
        provinceName: '河北省',
        cityName: '保定市',
        regionText: '河北省保定市徐水区',
      },
    ],
  ])
})

// Codes may be strings or numbers. An unknown city leaves just the province, a text without a
// province is shown as it is, and a given `province` wins over `matchText`: 37 shows 河北省 although
// the text says 山东省.
it.each([
  { given: { province: '37', city: 84, district: '96' }, text: '河北省 / 保定市 / 徐水区' },
  { given: { province: '37', city: 84, district: '96', provinceCityOnly: true }, text: '河北省 / 保定市' },
  { given: { province: '37', city: '999' }, text: '河北省' },
  { given: { matchText: '山东省 潍坊市寿光市', provinceCityOnly: true }, text: '山东省 / 潍坊市' },
  { given: { matchText: '潍坊市寿光市', provinceCityOnly: true }, text: '潍坊市寿光市' },
  { given: { matchText: '山东省潍坊市', province: 37, districtOptional: true }, text: '河北省' },
])('shows "$text" for $given without emitting a change', async ({ given, text }) => {
  connectDemo('01')
  props.value = given
  show()
  await expect.element(button(text)).toBeVisible()
  expect(changed).not.toHaveBeenCalled()
})

it('shows the whole region after a successful retry', async () => {
  const { once } = connectDemo('01')
  // The first request, for the provinces, goes through, and the second one fails. The retry finds
  // no handler left and succeeds.
  once(CHILDREN, (send) => send())
  once(CHILDREN, serverError)
  props.value = { province: '37', city: '84', district: '96' }
  show()
  await tap('行政区划加载失败，点此重试')
  await expect.element(button('河北省 / 保定市 / 徐水区')).toBeVisible()
})

it('shows the cities of the province that was tapped last, however late others arrive', async () => {
  const { once } = connectDemo('01')
  show()
  await tap('请选择省 / 市 / 区县')
  // The provinces must be there before the late answer is prepared, or their request would take it
  // instead of the one for the cities.
  await expect.element(button('河北省')).toBeVisible()

  const late = lateAnswer()
  once(CHILDREN, late.answer)
  await tap('河北省')
  await expectText('加载中…')
  // Goes back to the provinces while the cities of 河北省 are still loading. The request for 山西省 is
  // then answered at once.
  await tap('河北省')
  await tap('山西省')
  await expect.element(button('太原市')).toBeVisible()
  late.arrive()
  // Gives the late answer time to do harm. Without the pause, the checks below could pass before
  // it was handled.
  await wait(50)
  await expect.element(button('太原市')).toBeVisible()
  expect(page.getByText('保定市').elements()).toHaveLength(0)
})

describe('a city without a chosen district', () => {
  async function chooseCity(answer: typeof serverError) {
    const { once } = connectDemo('01')
    show()
    await tap('请选择省 / 市 / 区县')
    await tap('河北省')
    // Waits for the cities, so that `answer` is used up by the request for the districts.
    await expect.element(button('保定市')).toBeVisible()
    once(CHILDREN, answer)
    await tap('保定市')
  }

  // Each inner array holds the arguments of one case, so `[[]]` passes an empty list. All three
  // answers must count as "no districts".
  it.each([[[]], [null], [{ rows: [] }]])(
    'can be confirmed if the back end has no districts for it: %j',
    async (none) => {
      await chooseCity(answering(none))
      await tap('确认')
      // Without a district, the zip code is that of the city: 130600, not 130609 as for 徐水区.
      expect(changed.mock.calls[0]?.[0]).toMatchObject({ cityCode: '84', districtCode: '', zipCode: '130600' })
    },
  )

  it("can't be confirmed if the districts have failed to load, until a retry succeeds", async () => {
    await chooseCity(serverError)
    await expect.element(button('请选择区县')).toBeDisabled()
    await tap('加载失败，点此重试')
    await tap('徐水区')
    await expect.element(button('确认')).toBeEnabled()
  })
})
