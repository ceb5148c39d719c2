/*
 * Checks how addresses are read, written as one line, filled into the form and compared with the
 * address book. `patchForAddress` remembers in `destBook` what an entry brought along, and
 * `patchForDetail` needs that record to decide whether the contact still fits an edited address.
 * The cases work on plain objects, so no address book has to be loaded.
 */
import { expect, it } from 'vitest'
import { newDemand } from './form'
import { addressText, cityOf, patchForAddress, placesToSave, patchForDetail } from './places'

// The tricky cases have a city's name across a boundary or 市 inside another word. In 陕西安康市,
// removing 陕西 first prevents a match for 西安. 吉林市 keeps its name because a province followed by 市
// isn't removed. 盐城 passes with one character before 城, whereas 涿州城 has two and is rejected.
it.each([
  ['北京市丰台区槐序中央厨房', '北京'],
  ['天津西青区塘汐果蔬周转库', '天津'],
  ['河北省石家庄市藁城区禾汀分拣中心', '石家庄'],
  ['河北省唐山市路北区北京路 5 号', '唐山'], // 北京 is only part of a street name
  ['北京市朝阳区天津路', '北京'],
  ['北京、天津两地分送', ''],
  ['内蒙古自治区呼和浩特市赛罕区', '呼和浩特'],
  ['陕西安康市汉滨区果蔬批发市场', '安康'],
  ['江西安远县', ''],
  ['陕西西安市未央区', '西安'],
  ['上海南站', '上海'],
  ['江苏盐城市亭湖区', '盐城'],
  ['吉林市船营区', '吉林'],
  ['白沟早市东口', ''],
  ['涿州城市花园', ''],
  ['丰屿湾市场 B12', ''],
  ['永辉超市后门', ''],
  ['', ''],
])('finds the city in "%s": "%s"', (address, city) => {
  expect(cityOf(address)).toBe(city)
})

const STALL = { addrUsage: 1, addrType: 1, locationText: 'A12', regionText: '河北省保定市', detailAddr: '丰屿湾市场' }
const KITCHEN = { addrUsage: 2, addrType: 2, regionText: '北京市丰台区', detailAddr: '槐序中央厨房' }

// Picking changes the order only for a stall in the market, so the kitchen still starts with its
// region. Equal parts appear once after trimming, and an empty part leaves no blank at the end.
it.each([
  [STALL, false, 'A12 丰屿湾市场'],
  [STALL, true, '丰屿湾市场 A12'],
  [KITCHEN, true, '北京市丰台区 槐序中央厨房'],
  [{ addrUsage: 2, locationText: ' 东门 ', detailAddr: '东门' }, true, '东门'],
  [{ addrUsage: 2, regionText: '北京市', detailAddr: '' }, false, '北京市'],
])('%o, picked: %s, reads "%s"', (address, isPicked, text) => {
  expect(addressText(address, isPicked)).toBe(text)
})

it('leaves out what an address lacks, except for its region', () => {
  expect(patchForAddress('dest', { addrUsage: 2, detailAddr: '东门', contactPhone: '13800000002' })).toEqual({
    destDetail: '东门',
    destPhone: '13800000002',
    destBook: { region: '', brought: { destDetail: '东门', destPhone: '13800000002' } },
  })
})

// The first text still contains the entry's address, so its contact stays. The second doesn't,
// which removes 秦家旺, but the phone number differs from the one the entry brought and is kept.
it.each([
  ['槐序中央厨房 3 号门', '秦家旺', '13800000009'],
  ['北京新发地', '', '13800000009'],
])('for the address "%s", the contact is "%s", and a typed number stays', (text, destContact, destPhone) => {
  const address = { addrUsage: 2, detailAddr: '槐序中央厨房', contactName: '秦家旺', contactPhone: '13800000001' }
  const form = { ...newDemand({}), ...patchForAddress('dest', address), destPhone }
  expect({ ...form, ...patchForDetail('dest', form, text) }).toMatchObject({ destDetail: text, destContact, destPhone })
})

it('offers to save only what the address book lacks', () => {
  const book = [{ ...STALL, contactPhone: '13800000001' }, KITCHEN]
  const missingPlaces = (ends: object) =>
    placesToSave({ ...newDemand({}), ...ends }, book).map(({ addrUsage, detailAddr }) => `${addrUsage} ${detailAddr}`)

  // Blanks don't count in the comparison, so the origin matches the stall. The new destination is
  // returned trimmed, with usage 2.
  expect(missingPlaces({ originDetail: '丰屿湾 市场', originPhone: '13800000001', destDetail: ' B1-022 ' })).toEqual([
    '2 B1-022',
  ])
  // the stall in the book, with its words in either order
  expect(missingPlaces({ originDetail: '丰屿湾市场 A12', destDetail: 'A12 丰屿湾市场' })).toEqual([])
  // The empty destination is skipped. The origin is a known place, but its other phone number
  // makes it a new address.
  expect(missingPlaces({ originDetail: '丰屿湾市场', originPhone: '13800000009' })).toEqual(['1 丰屿湾市场'])
})
