/*
 * Checks which banners are offered, and in what order.
 */
import { expect, it } from 'vitest'
import type { Banner } from '@/api/logistics'
import { transportBanners } from './transport-banners'

// Ids compare as numbers: '9' and 7 beat 5. Banner 7 has no scene and takes 1 from the second
// card.
it.each<[string, Banner[], (string | number)[]]>([
  ['both kinds of transport if there are no banners', [], [2, 1]],
  ['the two newest banners', [{ bannerId: 5 }, { bannerId: '9', scene: 1 }, { bannerId: 7 }], [1, 1]],
  ['a single banner', [{ scene: '1' }], ['1']],
])('offers %s', (_, banners, scenes) => {
  expect(transportBanners(banners).map(({ scene }) => scene)).toEqual(scenes)
})
