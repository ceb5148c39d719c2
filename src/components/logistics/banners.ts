import type { Banner } from '@/api/logistics'
import { toast } from '@/core/ui/feedback'
import { copyText } from '@/platform/clipboard'
import { linkFrom } from '@/routes'
import { openPage } from '@/utils/router'

/** The link of the banner; '' if it has none. */
export function bannerLink({ linkUrl, linkType }: Banner): string {
  return (linkType === 2 || linkType === 3) && linkUrl ? linkUrl : ''
}

/** Opens the page that the banner links to, or copies its URL. Returns false if it has no link. */
export function openBanner(banner: Banner): boolean {
  const linkUrl = bannerLink(banner)
  if (!linkUrl) return false
  if (banner.linkType === 2) void openPage(linkFrom(linkUrl))
  else {
    copyText(linkUrl).then(
      () => toast('链接已复制'),
      () => toast('复制失败，请重试'),
    )
  }
  return true
}
