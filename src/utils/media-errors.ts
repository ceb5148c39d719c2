import { toast } from '@/core/ui/feedback'
import type { PlatformFailure } from '@/platform/failure'

/** For whatever rejects while a picture or video is being chosen. Whoever backed out knows it himself. */
export function onMediaPickFailed({ errMsg = '' }: Partial<PlatformFailure>): void {
  if (/cancel|取消/i.test(errMsg)) return
  const isForbidden = /auth|deny|denied|permission|隐私|权限/i.test(errMsg)
  toast(isForbidden ? '未获得相册/相机权限，请在系统设置中允许后重试' : '无法打开相册/相机，请重试', 2500)
}
