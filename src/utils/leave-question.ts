import { confirm } from '@/core/ui'
import { onPageBack } from '@/platform/pages'

/** For the setup of a form: asks before the user leaves it with changes. Call the result once they are saved. */
export function useLeaveQuestion(form: object): () => void {
  const currentState = () => JSON.stringify(form)
  let savedState = currentState()

  onPageBack(
    () =>
      currentState() === savedState ||
      confirm('当前修改还没有保存，返回将丢失。', '放弃修改？', {
        confirmText: '放弃',
        cancelText: '继续编辑',
        danger: true,
      }),
  )

  return () => {
    savedState = currentState()
  }
}
