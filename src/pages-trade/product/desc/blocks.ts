import type { Attachment } from '@/api/uploads'
import { type DescriptionBlock, descriptionToBlocks } from '@/domain/description'

/** While it is edited: its place changes, its key does not. */
export interface EditedBlock {
  key: number
  type: 'text' | 'image'
  text: string
  fileList: readonly Attachment[]
}

export function newBlock(type: EditedBlock['type'], others: readonly EditedBlock[]): EditedBlock {
  return { key: Math.max(0, ...others.map(({ key }) => key)) + 1, type, text: '', fileList: [] }
}

/** What the form below has handed over: its blocks, or a description as the back end keeps it. */
export function editedBlocks(description = ''): EditedBlock[] {
  return readBlocks(description).map((block, key) => ({
    key,
    type: block.type,
    text: block.type === 'text' ? block.text : '',
    fileList: block.type === 'image' ? (block.fileList as Attachment[]) : [],
  }))
}

function readBlocks(description: string): DescriptionBlock[] {
  try {
    return JSON.parse(description) as DescriptionBlock[]
  } catch {
    return descriptionToBlocks(description)
  }
}

/** Without those that were left empty. */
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
