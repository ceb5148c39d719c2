import type { Id } from '@/core/format/id'
import { get, request } from '@/core/request/request'

// Designed pages: the back end publishes their content as a list of typed items, each drawn by the widget of its type.

/** A text joined by commas, or a list. */
export type DiyTexts = string | readonly (string | number)[] | null

/** Who can see an item. All given conditions must be met. */
export interface DiyVisibleRule {
  /** Guests can only see the item if this is false. */
  loginRequired?: boolean
  tenantCodes?: DiyTexts
  tenantTypes?: DiyTexts
  subjectTypes?: DiyTexts
  roles?: DiyTexts
}

/** What decides whether an item, or an entry of one, is shown. */
export interface DiyAccess {
  visible?: DiyVisibleRule | null
  /** One of these permissions is enough. */
  perms?: DiyTexts
  /** One of these roles is enough. */
  roles?: DiyTexts
  /** The address of a page. */
  linkUrl?: string
  url?: string
}

/** Lengths are in pixels of a canvas 375 wide. A number may come as text. */
export type DiyNumber = number | string | null

/** The styles that the designer has chosen for an item. Each widget reads the keys that it knows. */
export type DiyStyle = Readonly<Record<string, DiyNumber | boolean | undefined>>

export interface DiyItem<Params extends object = Record<string, unknown>, Row = unknown> extends DiyAccess {
  /** The key of the widget that draws the item. */
  type?: string
  params?: Params & DiyAccess
  style?: DiyStyle | null
  data?: readonly Row[] | null
  /** A link to the user's own merchant archive. */
  archiveSelf?: boolean
  /** The data of this item is loaded by a request of its own. */
  __pending?: boolean
  /** The data could not be loaded. */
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

/** A recommended shop. */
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
  /** The item has to be removed from the page. */
  remove?: boolean
}

/**
 * Set one of the fields: a page, the page of a shop, or a page type. 30: mine, 50: listing, 60: merchant centre, 70 to
 * 76: order, 80: logistics.
 */
export interface DiyPageQuery {
  pageId?: Id
  shopId?: Id
  pageType?: number
}

/** Resolves to an empty list if the back end has published no such page. */
export async function fetchDiyPage(query: DiyPageQuery): Promise<DiyItem[]> {
  const page = await request<DiyPageAnswer | null>({ url: 'app/home/page', data: query })
  if (!Array.isArray(page?.items)) console.warn('[diy] 后端未发布该页装修：', query)
  return itemsOf(page)
}

/** The page without the data of its pending items. */
export async function fetchDiyPageSkeleton(pageId: Id): Promise<DiyItem[]> {
  return itemsOf(await request({ url: 'app/home/page/skeleton', data: { pageId }, showError: false }))
}

/** The data of a pending item, by its index in the skeleton. null if the item has to be removed. */
export async function fetchDiyPageBlock(pageId: Id, index: number): Promise<readonly unknown[] | null> {
  const block = await get<DiyBlockAnswer | null>('app/home/block', { pageId, index }, { showError: false })
  return block && !block.remove ? (tidied(block.data) ?? []) : null
}

/** Null entries become empty items: the data of an item is requested by its index, so that must not change. */
function itemsOf(page: DiyPageAnswer | null): DiyItem[] {
  return Array.isArray(page?.items) ? page.items.map((item) => tidied(item) ?? {}) : []
}

/** Fields that hold a text, even if the designer has typed a number. */
const TEXTS = new Set(
  'text title subTitle subtitle subNote moreText placeholder desc name variety grade unit label tag tags linkUrl'.split(
    ' ',
  ),
)

/**
 * Corrects data that was typed by hand: nulls are removed, and numbers become strings where the app expects text.
 * Styles stay as they are.
 */
function tidied<T>(value: T, key = ''): T {
  if (key === 'style') return value
  if (Array.isArray(value)) return value.filter((part) => part !== null).map((part) => tidied(part, key)) as T
  if (typeof value === 'number' && TEXTS.has(key)) return String(value) as T
  if (!value || typeof value !== 'object') return value
  const parts = Object.entries(value).filter(([, part]) => part !== null)
  return Object.fromEntries(parts.map(([name, part]) => [name, tidied(part, name)])) as T
}
