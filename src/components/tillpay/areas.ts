import { fetchRegionChildren, type Region } from '@/api/regions'
import { listBankCities, listBankDistricts, listBankProvinces } from '@/api/tillpay-cards'
import type { Choice } from '@/components/form/use-levels'
import { regionsIn } from '@/store/region-lists'

/** A province, city or district. */
export interface Area extends Choice<Area> {
  /** Only for districts from `bankAreas`. */
  bankCityCode?: string | null
}

/** The provinces, with their cities and districts, as the banks divide them. */
export async function bankAreas(): Promise<Area[]> {
  const cities = async (provinceCode: string) =>
    (await listBankCities(provinceCode)).map(({ code, name }) => {
      return { id: code, name, below: () => listBankDistricts(code) }
    })
  return (await listBankProvinces()).map(({ code, name }) => ({ id: code, name, below: () => cities(code) }))
}

/** The provinces, with their cities and districts, as the market divides them. */
export async function regionAreas(): Promise<Area[]> {
  return areasOf(await fetchRegionChildren(), 1)
}

function areasOf(regions: readonly Region[], level: number): Area[] {
  return regions.map(({ regionId: id, regionName: name }) => {
    return { id, name, below: level === 3 ? undefined : async () => areasOf(await regionsIn(id), level + 1) }
  })
}
