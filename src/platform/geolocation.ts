import { failure } from './failure'

export interface Coordinates {
  latitude: number
  longitude: number
}

const TIMEOUT_MS = 15_000
const REFUSED_IN_BROWSER = 1

/**
 * The phone's position in the coordinates of Chinese maps (GCJ-02). On these maps, plain GPS coordinates (WGS-84) are
 * some 500 m off.
 */
export async function currentPosition(): Promise<Coordinates> {
  const [{ Geolocation }, { default: maps }] = await Promise.all([import('@capacitor/geolocation'), import('gcoord')])
  try {
    const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: TIMEOUT_MS })
    const [longitude, latitude] = maps.transform([coords.longitude, coords.latitude], maps.WGS84, maps.GCJ02)
    return { latitude, longitude }
  } catch (error) {
    const { code, message } = error as { code?: number | string; message?: string }
    throw failure('getLocation', code === REFUSED_IN_BROWSER ? 'auth deny' : message)
  }
}
