/**
 * Explains to the user why an auction is locked: `lockNoteOf` looks up its status in `NOTES`,
 * whose hints say how to go on, and has a general text for the rest.
 */
const AGAIN = '想再拍一次，点右下「再发一次」重新发一份。'

const NOTES: Readonly<Record<string, { title: string; hint: string }>> = {
  pending: {
    title: '内容不能再改',
    hint: '已经到开拍时间了，改价格或规则会让准备出价的人白跑。要调整请回列表「作废」后重发。',
  },
  running: {
    title: '竞拍已经开始了，内容不能改',
    hint: '出价已经开始了，此刻改价格或规则等于中途改规则。要调整只能等本场结束后重新发起。',
  },
  confirm: {
    title: '已经有人报价，内容不能再改',
    hint: '已经有人报价，条款要跟这些报价对得上。要调整只能回列表放弃本场后重新发起。',
  },
  deal: {
    title: '这单已经成交，内容不能改',
    hint: '成交后的单据不能改。想再卖一批，点右下「再发一次」，以这条为模板重新发一份。',
  },
  failed: { title: '这场竞拍已流拍', hint: `本场没人报价已流拍。${AGAIN}` },
  cancelled: { title: '这单已经作废', hint: `已作废的单子不能再改。${AGAIN}` },
  ended: { title: '这场竞拍已经结束', hint: `已经结束的单子不能再改。${AGAIN}` },
}

/** Why an auction can no longer be changed, and what to do instead. */
export function lockNoteOf(statusKey: string | null | undefined) {
  // A missing status matches no entry and so gets the general text, like an unknown one.
  return NOTES[statusKey ?? ''] ?? { title: '内容不能再改', hint: '这条单子当前不能再改，请回列表重新发起。' }
}
