import forklift from '@tabler/icons/outline/forklift.svg?raw'
import truck from '@tabler/icons/outline/truck.svg?raw'
import type { Banner } from '@/api/logistics'
import {
  TRANSPORT_IN_MARKET_DESC,
  TRANSPORT_IN_MARKET_TEXT,
  TRANSPORT_LONG_HAUL_DESC,
  TRANSPORT_LONG_HAUL_TEXT,
} from '@/domain/logistics-const'

/** The two kinds of transport, one for each card. They fill in what a banner lacks, such as a picture or a title. */
const SCENES = [
  { scene: 2, icon: forklift, text: TRANSPORT_IN_MARKET_TEXT, desc: TRANSPORT_IN_MARKET_DESC },
  { scene: 1, icon: truck, text: TRANSPORT_LONG_HAUL_TEXT, desc: TRANSPORT_LONG_HAUL_DESC },
]

/** The two newest banners. If there are none, the two kinds of transport. */
export function transportBanners(banners: readonly Banner[]) {
  const newest = [...banners].sort((a, b) => Number(b.bannerId ?? 0) - Number(a.bannerId ?? 0)).slice(0, 2)
  const shown: readonly Banner[] = newest.length ? newest : [{}, {}]
  return shown.map((banner, index) => {
    const own = SCENES[index]!
    return { ...own, banner, scene: banner.scene || own.scene, text: banner.title || own.text }
  })
}
