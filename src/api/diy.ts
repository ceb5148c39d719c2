import type { Id } from '@/core/format/id'
import { get, request } from '@/core/request/request'

// Designed pages: the back end publishes their content as a list of typed items, each drawn by the widget of its type.

/** Text joined by commas, or a list. */
export type DiyTexts = string | readonly (string | number)[] | null

/** Who sees an item. All that is given must hold. */
export interface DiyVisibleRule {
  /** Anything but false hides it from guests. */
  loginRequired?: boolean
  tenantCodes?: DiyTexts
  tenantTypes?: DiyTexts
  subjectTypes?: DiyTexts
  roles?: DiyTexts
}

/** What decides whether an item, or an entry of one, is shown. */
export interface DiyAccess {
  visible?: DiyVisibleRule | null
  /** Any of them is enough. */
  perms?: DiyTexts
  /** Any of them is enough. */
  roles?: DiyTexts
  /** The address of a page. */
  linkUrl?: string
  url?: string
}

/** Lengths count in pixels of a canvas 375 wide; texts with a number are numbers too. */
export type DiyNumber = number | string | null

/** The look that was chosen for an item. Each widget reads the keys that it knows. */
export type DiyStyle = Readonly<Record<string, DiyNumber | boolean | undefined>>

export interface DiyItem<Params extends object = Record<string, unknown>, Row = unknown> extends DiyAccess {
  /** The key of its widget. */
  type?: string
  params?: Params & DiyAccess
  style?: DiyStyle | null
  data?: readonly Row[] | null
  /** A link to the user's own merchant archive. */
  archiveSelf?: boolean
  /** Its data is asked for by itself. */
  __pending?: boolean
  /** Its data could not be reached. */
  __failed?: boolean
}

/** A picture, a line or a cell that leads to a page. */
export interface DiyLinkEntry extends DiyAccess {
  text?: string
  imgUrl?: string
  color?: string
  archiveSelf?: boolean
  params?: DiyAccess
}

/** A shop as it is recommended. */
export interface DiyShopRow {
  shopId: Id
  name: string
  logo?: string | null
  description?: string | null
  /** What it mainly sells. */
  categoryName?: string | null
  creditLevel?: string | null
  tradeCount?: number | null
  followed?: boolean | null
}

export interface DiyPageAnswer {
  items?: (DiyItem | null)[] | null
}

export interface DiyBlockAnswer {
  data?: readonly unknown[] | null
  /** The item is to disappear. */
  remove?: boolean
}

/** One page, the page of a shop, or the page of a type: 30 mine, 50 listing, 60 merchant centre, 70 to 76 order, 80 logistics. */
export interface DiyPageQuery {
  pageId?: Id
  shopId?: Id
  pageType?: number
}

/** None when the back end has published no page. */
export async function fetchDiyPage(query: DiyPageQuery): Promise<DiyItem[]> {
  const page = await request<DiyPageAnswer | null>({ url: 'app/home/page', data: query })
  if (!Array.isArray(page?.items)) console.warn('[diy] 后端未发布该页装修：', query)
  return itemsOf(page)
}

/** The page without the data of its pending items. */
export async function fetchDiyPageSkeleton(pageId: Id): Promise<DiyItem[]> {
  return itemsOf(await request({ url: 'app/home/page/skeleton', data: { pageId }, showError: false }))
}

/** The data of a pending item, by its place in the skeleton; null when the item is to disappear. */
export async function fetchDiyPageBlock(pageId: Id, index: number): Promise<readonly unknown[] | null> {
  const block = await get<DiyBlockAnswer | null>('app/home/block', { pageId, index }, { showError: false })
  return block && !block.remove ? (tidied(block.data) ?? []) : null
}

/** Each keeps its place, by which its data is asked for. */
function itemsOf(page: DiyPageAnswer | null): DiyItem[] {
  return Array.isArray(page?.items) ? page.items.map((item) => tidied(item) ?? {}) : []
}

/** What is read as text, though a designer may have typed a number. */
const TEXTS = new Set(
  'text title subTitle subtitle subNote moreText placeholder desc name variety grade unit label tag tags linkUrl'.split(
    ' ',
  ),
)

/** Pages are typed by hand: a null counts as missing, and what should be a text is one. A look stays as it was chosen. */
function tidied<T>(value: T, key = ''): T {
  if (key === 'style') return value
  if (Array.isArray(value)) return value.filter((part) => part !== null).map((part) => tidied(part, key)) as T
  if (typeof value === 'number' && TEXTS.has(key)) return String(value) as T
  if (!value || typeof value !== 'object') return value
  const parts = Object.entries(value).filter(([, part]) => part !== null)
  return Object.fromEntries(parts.map(([name, part]) => [name, tidied(part, name)])) as T
}
