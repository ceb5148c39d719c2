/*
 * Runs the area rows against the demo back end, once with the areas of the banks and once with
 * those of the market. The component gets only names, so it has to find the matching entries in
 * the fetched lists before the user can pick another area.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { connectDemo } from '../../../tests/demo'
import { button, tap } from '../../../tests/screen'
import AreaRows from './area-rows.vue'
import { bankAreas, regionAreas } from './areas'

const HERE = { province: '河北省', city: '保定市', district: '徐水区' }

it.each([
  { what: 'a bank', fetchProvinces: bankAreas, bankCityCode: '1306' },
  { what: 'land', fetchProvinces: regionAreas, bankCityCode: undefined },
])('finds the area of $what by its names, and changes it only when the user confirms', async (source) => {
  connectDemo('31')
  const onChange = vi.fn()
  const { fetchProvinces, bankCityCode } = source
  render(AreaRows, { props: { ...HERE, fetchProvinces, labels: ['省市', '地区'], onChange } })
  await tap('徐水区')
  await tap('保定市')
  await tap('石家庄市')
  // The old district doesn't belong to the new city, so nothing can be confirmed until a district
  // is chosen.
  await expect.element(button('请选择地区')).toBeDisabled()
  expect(onChange).not.toHaveBeenCalled()

  await tap('藁城区')
  await tap('确认')
  const [names, area] = onChange.mock.lastCall!
  expect(names).toEqual({ province: '河北省', city: '石家庄市', district: '藁城区' })
  // The code must follow the new city, from 1306 to 1301. For land it is undefined on both sides.
  expect([area.name, area.bankCityCode]).toEqual(['藁城区', bankCityCode && '1301'])
})
