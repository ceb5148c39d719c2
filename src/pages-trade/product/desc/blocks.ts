import type { Attachment } from '@/api/uploads'
import { type DescriptionBlock, descriptionToBlocks } from '@/domain/description'

/** A block of the description while it is edited. `key` stays the same when blocks are moved. */
export interface EditedBlock {
  key: number
  type: 'text' | 'image'
  text: string
  fileList: readonly Attachment[]
}

export function newBlock(type: EditedBlock['type'], others: readonly EditedBlock[]): EditedBlock {
  return { key: Math.max(0, ...others.map(({ key }) => key)) + 1, type, text: '', fileList: [] }
}

/** Reads the description from the address of the page: blocks as JSON, or HTML. */
export function editedBlocks(description = ''): EditedBlock[] {
  return readBlocks(description).map(({ type, text, fileList }, key) => ({
    key,
    type: type === 'image' ? type : 'text',
    text: String(text ?? ''),
    fileList: Array.isArray(fileList) ? fileList : [],
  }))
}

function readBlocks(description: string): Partial<EditedBlock>[] {
  try {
    const blocks = JSON.parse(description) as unknown
    if (Array.isArray(blocks)) return blocks.filter((block) => block && typeof block === 'object')
  } catch {
    // not JSON, but HTML
  }
  return descriptionToBlocks(description) as Partial<EditedBlock>[]
}

/** The blocks to return to the form, without empty ones. */
export function blocksFrom(blocks: readonly EditedBlock[]): DescriptionBlock[] {
  return blocks.flatMap(({ type, text, fileList: [picture] }): DescriptionBlock[] => {
    if (type === 'image') return picture?.url ? [{ type, fileList: [picture] }] : []
    return text.trim() ? [{ type, text: text.trim() }] : []
  })
}

export function labelsOfBlocks(blocks: readonly EditedBlock[]): string[] {
  let texts = 0
  return blocks.map(({ type }) => (type === 'image' ? '图片' : `第 ${++texts} 段`))
}
