import { currentPagePath } from '@/core/session/session'
import type { PageUrl } from '@/routes'
import { buildPageUrl, openPage, type PageParams, redirectPage } from '@/utils/router'

let tapped: { address: string; row: object } | undefined

/** Opens the page of a row, which shows what the row knows while it asks for the rest. */
export function openDetail(url: PageUrl, params: PageParams, row: object): void {
  tapped = { address: buildPageUrl(url, params), row }
  void openPage(url, params)
}

/** The same in the place of the page on top, for a record that belongs on another one. */
export function redirectDetail(url: PageUrl, params: PageParams, record: object): void {
  tapped = { address: buildPageUrl(url, params), row: record }
  void redirectPage(url, params)
}

/** For the setup of a detail page: the row that has led to it, or null. */
export function takeTappedRow<Row>(): Row | null {
  const row = tapped?.address === currentPagePath() ? tapped?.row : null
  tapped = undefined
  return row as Row | null
}
