/** A piece of a listing's description while it is being edited. The back end stores the whole as HTML. */
export type DescriptionBlock = { type: 'text'; text: string } | { type: 'image'; fileList: DescriptionPicture[] }

interface DescriptionPicture {
  url: string
  ossId?: string | number
  name?: string
}

const IMAGE = /(<img\b[^>]*>)/i
/**
 * The last `src` of an image counts: if the image loads lazily, its real address is in a later attribute, such as
 * `data-src`.
 */
const SOURCE = /.*\b(?:[\w-]*)src\s*=\s*(?:"([^"']+)"|'([^"']+)')/is

export function descriptionToBlocks(html: string | null | undefined): DescriptionBlock[] {
  const pieces = String(html || '').split(IMAGE)
  return pieces.flatMap((piece): DescriptionBlock[] => {
    if (!IMAGE.test(piece)) {
      const lines = htmlToText(piece).split('\n')
      return lines.flatMap((line) => (line.trim() ? { type: 'text', text: line.trim() } : []))
    }
    const [, quoted, single] = SOURCE.exec(piece) ?? []
    const url = unescapeHtml(quoted ?? single ?? '')
    return url ? [{ type: 'image', fileList: [{ url }] }] : []
  })
}

/** Removes the tags, and adds a line break where a block ends. A "<" before a number is no tag, as in "<0.05". */
export function htmlToText(html: string | null | undefined): string {
  const text = (html ?? '')
    .replace(/<\/(p|div|li|h[1-6]|section|tr)>|<br\s*\/?>/gi, '\n')
    .replace(/<[/!]?[a-z-][^>]*>/gi, '')
  return unescapeHtml(text)
}

/** Replaces "&amp;" last: otherwise "&amp;lt;" would become "<" instead of "&lt;". */
function unescapeHtml(text: string): string {
  return text
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&quot;', '"')
    .replaceAll('&#39;', "'")
    .replaceAll('&amp;', '&')
}
