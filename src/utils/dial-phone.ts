/*
 * Cleans the number, turns away what can't be dialled, and hands the rest to the phone after the
 * user's consent.
 */
import { modal, toast } from '@/core/ui/feedback'
import { openUrl } from '@/platform/open-url'

/** Asks the user, then dials the number. Shows a message if that fails. */
export async function dialPhone(number: unknown, options: { title?: string; content?: string } = {}): Promise<void> {
  // " 138 0000 0001 " becomes "13800000001"; null and undefined become ''.
  const digits = String(number ?? '').replace(/\s/g, '')
  if (!digits) return toast('号码不可用')
  // A masked number such as "138****0001" lacks digits, so the user isn't even asked.
  if (digits.includes('*')) return toast('该号码已脱敏，暂不可拨号')

  const { confirm } = await modal({
    title: options.title || '拨打电话',
    content: options.content || digits,
    confirmText: '拨打',
    cancelText: '取消',
  })
  if (!confirm) return
  try {
    await openUrl(`tel:${digits}`)
  } catch (error) {
    console.error('[dialPhone] 拨号失败：', (error as { errMsg?: string }).errMsg)
    toast('拨号失败，请手动输入号码拨打', 3000)
  }
}
