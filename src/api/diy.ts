import type { Id } from '@/core/format/id'
import { get, request } from '@/core/request/request'

// Pages that the market's staff design in the back end. Each page is a list of items, such as banners and links. The
// widgets in `components/diy/` draw them.

/** Several texts, as a list or joined by commas: "seller,buyer". */
export type DiyTexts = string | readonly (string | number)[] | null

/**
 * Who can see an item. All given conditions must be met. But `tenantTypes` and `subjectTypes` are ignored if these types
 * are unknown for the user's company.
 */
export interface DiyVisibleRule {
  /** false: guests can also see the item. Otherwise only signed-in users can. */
  loginRequired?: boolean
  tenantCodes?: DiyTexts
  tenantTypes?: DiyTexts
  subjectTypes?: DiyTexts
  roles?: DiyTexts
}

/** The fields that decide whether an item, or one of the links in it, is shown. */
export interface DiyAccess {
  visible?: DiyVisibleRule | null
  /** One of these permissions is enough. */
  perms?: DiyTexts
  /** One of these roles is enough. */
  roles?: DiyTexts
  /** The page that a tap opens. `isDiyItemVisible` hides some links from users who may not open the page. */
  linkUrl?: string
  /** The same, for items without `linkUrl`. */
  url?: string
}

/** A number, perhaps as text. Lengths are in pixels of a screen that is 375 pixels wide. */
export type DiyNumber = number | string | null

/** The styles that the designer has chosen for an item. Each widget reads the keys that it knows. */
export type DiyStyle = Readonly<Record<string, DiyNumber | boolean | undefined>>

export interface DiyItem<Params extends object = Record<string, unknown>, Row = unknown> extends DiyAccess {
  /** The widget that draws the item, such as "banner". For order pages: the section to show, such as "orderGoods". */
  type?: string
  params?: Params & DiyAccess
  style?: DiyStyle | null
  data?: readonly Row[] | null
  /** true: a link to the user's own merchant archive. Only quality staff see links to other archives. */
  archiveSelf?: boolean
  /** The item is still loading, so a placeholder is shown. */
  __pending?: boolean
  /** `data` could not be loaded. */
  __failed?: boolean
}

/** A part of an item that can lead to a page, such as one picture of a banner. */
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
  /** What the shop mainly sells. */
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

/** Which page to load: by its id, by its shop, or by its type. */
export interface DiyPageQuery {
  pageId?: Id
  shopId?: Id
  /** 30: mine tab, 50: listing, 60: merchant centre, 70 to 76: order, 80: statistics of the transport service. */
  pageType?: number
}

/** Resolves to an empty list if the back end has published no such page. */
export async function fetchDiyPage(query: DiyPageQuery): Promise<DiyItem[]> {
  const page = await request<DiyPageAnswer | null>({ url: 'app/home/page', data: query })
  if (!Array.isArray(page?.items)) console.warn('[diy] 后端未发布该页装修：', query)
  return itemsOf(page)
}

/** Loads the page without the data of its slow items. These are marked as `__pending`. */
export async function fetchDiyPageSkeleton(pageId: Id): Promise<DiyItem[]> {
  return itemsOf(await request({ url: 'app/home/page/skeleton', data: { pageId }, showError: false }))
}

/** Loads the data of a pending item, by its index in the skeleton. null: remove the item from the page. */
export async function fetchDiyPageBlock(pageId: Id, index: number): Promise<readonly unknown[] | null> {
  const block = await get<DiyBlockAnswer | null>('app/home/block', { pageId, index }, { showError: false })
  return block && !block.remove ? (tidy(block.data) ?? []) : null
}

/** Replaces null by an empty item, so that the others keep the index that `fetchDiyPageBlock` needs. */
function itemsOf(page: DiyPageAnswer | null): DiyItem[] {
  return Array.isArray(page?.items) ? page.items.map((item) => tidy(item) ?? {}) : []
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
function tidy<T>(value: T, key = ''): T {
  if (key === 'style') return value
  if (Array.isArray(value)) return value.filter((part) => part !== null).map((part) => tidy(part, key)) as T
  if (typeof value === 'number' && TEXTS.has(key)) return String(value) as T
  if (!value || typeof value !== 'object') return value
  const parts = Object.entries(value).filter(([, part]) => part !== null)
  return Object.fromEntries(parts.map(([name, part]) => [name, tidy(part, name)])) as T
}
