import { toast } from '@/core/ui/feedback'
import type { PlatformFailure } from '@/platform/failure'

/** Handles failures while the user chooses a file, such as a picture: shows the reason, unless they have cancelled. */
export function onMediaPickFailed({ errMsg = '' }: Partial<PlatformFailure>): void {
  if (/cancel|取消/i.test(errMsg)) return
  const isForbidden = /auth|deny|denied|permission|隐私|权限/i.test(errMsg)
  toast(isForbidden ? '未获得相册/相机权限，请在系统设置中允许后重试' : '无法打开相册/相机，请重试', 2500)
}
