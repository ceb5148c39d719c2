import type { Banner } from '@/api/logistics'
import { toast } from '@/core/ui'
import { copyText } from '@/platform/clipboard'
import { linkFrom } from '@/routes'
import { openPage } from '@/utils/router'

/** Follows the banner's link. False when it has none. */
export function openBanner({ linkUrl, linkType }: Banner): boolean {
  if (!linkUrl || (linkType !== 2 && linkType !== 3)) return false
  if (linkType === 2) void openPage(linkFrom(linkUrl))
  else {
    copyText(linkUrl).then(
      () => toast('链接已复制'),
      () => toast('复制失败，请重试'),
    )
  }
  return true
}
