import type { Message } from '@/api/messages'
import { stripTitlePrefix } from '@/core/format/text'
import { htmlToText } from '@/domain/description'

export interface MessageLine {
  /** Empty for a line that is only text. */
  label: string
  value: string
}

/** The tag at the beginning of a title, such as 【订单】. */
const TAG = /^【[^】]{1,12}】/
/** A short word before a colon, but not the hour of "明早5:30". */
const LABELLED = /^(?![^:：]*\d:[0-5]\d(?!\d))([^:：\s][^:：]{0,9})[:：]\s*(.+)$/
/** A value with an instruction for the user behind it, such as "请在…". Often there is no line break between them. */
const WITH_ADVICE = /^(.{9,}?)((?:请在|可在|请到|如需|请于).+)$/

/**
 * Splits the text of a message into lines with labels, which are easy to read at a glance. The text comes in one piece
 * and may be HTML.
 */
export function messageContentLines(
  { title, content, summary }: Pick<Message, 'title' | 'content' | 'summary'>,
  maxLength?: number,
): MessageLine[] {
  const text = htmlToText(content || summary).slice(0, maxLength)
  const lines = stripTitlePrefix(title, text)
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
  const tag = TAG.exec(title ?? '')?.[0]
  if (tag && lines[0]?.startsWith(tag)) lines[0] = lines[0].slice(tag.length).replace(/^[\s：:,，。]+/, '')
  return lines.filter(Boolean).flatMap(splitLine)
}

function splitLine(line: string): MessageLine[] {
  const [, label, text] = LABELLED.exec(line) ?? []
  if (!label || !text) return [{ label: '', value: line }]
  const [, value = text, advice] = WITH_ADVICE.exec(text) ?? []
  return [{ label, value }, ...(advice ? [{ label: '', value: advice }] : [])]
}
