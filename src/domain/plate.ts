import { config } from '@/env/config'

/** The plate as users see it, in upper case and with a space: "京A 12345". */
export function formatPlateNumber(plate: string | null | undefined): string {
  return (plate ?? '')
    .trim()
    .toUpperCase()
    .replace(/^(.[A-Z])(?=\S)/, '$1 ')
}

/** The plate as the back end stores it: "京A12345". */
export function normalizePlate(plate: string): string {
  return plate.replace(/\s/g, '').toUpperCase()
}

/** Removes the space of a plate from a search text, since the back end stores plates without it. */
export function normalizePlateKeyword(keyword: string): string {
  return keyword.replace(/^(\p{Script=Han}[a-z])\s+/iu, '$1')
}

export const SAMPLE_PLATE = `${config.homeProvince}D 12345`

/** The first characters of plates, which stand for provinces. The market's own province comes first in its region. */
export const PLATE_PROVINCE_GROUPS = [
  { region: '华北', provinces: '京津冀晋蒙' },
  { region: '东北', provinces: '辽吉黑' },
  { region: '华东', provinces: '鲁苏浙沪皖闽赣' },
  { region: '华中', provinces: '豫鄂湘' },
  { region: '华南', provinces: '粤桂琼' },
  { region: '西南', provinces: '渝川贵云藏' },
  { region: '西北', provinces: '陕甘青宁新' },
].map(({ region, provinces }) => ({ region, provinces: [...provinces].sort(homeFirst) }))

function homeFirst(a: string, b: string): number {
  return Number(b === config.homeProvince) - Number(a === config.homeProvince)
}

/** Without I and O, which read like digits. */
export const PLATE_LETTERS = [...'ABCDEFGHJKLMNPQRSTUVWXYZ']
export const PLATE_DIGITS = [...'0123456789']
/** The last characters of some plates: for trailers, and for vehicles from Hong Kong and Macau. */
export const PLATE_SPECIAL_CHARS = ['挂', '港', '澳']

/** Splits a plate that the user is typing. The province is '' if it is still missing. */
export function splitPlate(plate: string): [province: string, rest: string] {
  const first = plate.charAt(0)
  const isProvince = PLATE_PROVINCE_GROUPS.some(({ provinces }) => provinces.includes(first))
  return isProvince ? [first, plate.slice(1)] : ['', plate]
}

/** Why the user can't type this key next. '' if they can. */
export function plateKeyRefusal(rest: string, key: string): string {
  if (!rest && !/[A-Z]/.test(key)) return '第 2 位只能是字母（发牌机关代号）'
  const isSpecial = PLATE_SPECIAL_CHARS.includes(key)
  const isEnded = PLATE_SPECIAL_CHARS.includes(rest.slice(-1))
  return isEnded || (isSpecial && rest.length < 5) ? '特殊字只能放在末位' : ''
}

// ---- a plate in copied text

const PLATE_SEPARATOR_PATTERN = /[\s·•.,，。、\-_/\\|:：;；'"“”()（）[\]【】]+/g

const GAP = `(?:${PLATE_SEPARATOR_PATTERN.source})?`
const PROVINCE = `[${PLATE_PROVINCE_GROUPS.flatMap(({ provinces }) => provinces).join('')}]`
const CHARACTER = `[A-Z0-9${PLATE_SPECIAL_CHARS.join('')}]`

/**
 * A plate with spaces or dots between its first characters. None are allowed later, because a phone number may follow
 * the plate.
 */
const WRITTEN_PLATE = new RegExp(`${PROVINCE}${GAP}[A-Z]${GAP}${CHARACTER}{5,6}`)
const BARE_PLATE = new RegExp(`${PROVINCE}[A-Z]${CHARACTER}{4,6}`)

/** Finds a plate in a text: 京A12345 in "车牌：京Ａ·１２３４５". '' if there is none. */
export function extractPlateNumber(text: string): string {
  const plain = text.replace(/[Ａ-Ｚａ-ｚ０-９]/g, halfWidth).toUpperCase()
  const written = WRITTEN_PLATE.exec(plain)?.[0] ?? plain
  return BARE_PLATE.exec(written.replace(PLATE_SEPARATOR_PATTERN, ''))?.[0] ?? ''
}

function halfWidth(character: string): string {
  return String.fromCharCode(character.charCodeAt(0) - 0xfee0)
}
