import { confirm } from '@/core/ui/feedback'

/** Before an edit that would publish again what a colleague has taken off meanwhile: rejects when its user leaves it so. */
export async function askToPublishAgain(status: string): Promise<void> {
  const answers = { confirmText: '保存并发布', cancelText: '先不保存' }
  if (await confirm(`刚变为「${status}」，保存后会重新发布。`, '仍要保存？', answers)) return
  throw new Error('[publish] taken off meanwhile')
}
