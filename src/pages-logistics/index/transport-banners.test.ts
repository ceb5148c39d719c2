import { expect, it } from 'vitest'
import type { Banner } from '@/api/logistics'
import { transportBanners } from './transport-banners'

it.each<[string, Banner[], (string | number)[]]>([
  ['its own without any', [], [2, 1]],
  ['the two newest', [{ bannerId: 5 }, { bannerId: '9', scene: 1 }, { bannerId: 7 }], [1, 1]],
  ['a single one', [{ scene: '1' }], ['1']],
])('offers %s', (_, banners, scenes) => {
  expect(transportBanners(banners).map(({ scene }) => scene)).toEqual(scenes)
})
