import { confirm } from '@/core/ui/feedback'

/** Asks before an edit republishes something that a colleague has taken down meanwhile. Rejects if the user cancels. */
export async function askToPublishAgain(status: string): Promise<void> {
  const answers = { confirmText: '保存并发布', cancelText: '先不保存' }
  if (await confirm(`刚变为「${status}」，保存后会重新发布。`, '仍要保存？', answers)) return
  throw new Error('[publish] taken off meanwhile')
}
