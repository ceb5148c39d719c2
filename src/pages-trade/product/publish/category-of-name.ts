import { actionSheet } from '@/platform/action-sheet'
import { type Category, loadCategoryTree } from '@/store/category-tree'
import type { ProductForm } from './form'

/** More would not fit on the sheet. */
const MOST_OFFERED = 6

/** Once goods have a name: the category that it mentions, or a question where it mentions several. */
export async function chooseCategory(form: Pick<ProductForm, 'productName' | 'categoryId'>): Promise<void> {
  const name = form.productName
  const isOpen = () => form.productName === name && !form.categoryId
  if (!isOpen()) return
  const { leaves } = await loadCategoryTree().catch(() => ({ leaves: [] }))
  const found = categoriesIn(name, leaves)
  if (!found.length || !isOpen()) return
  const offered = found.slice(0, MOST_OFFERED)
  const chosen = found.length === 1 ? 0 : await actionSheet({ items: offered.map(pathText) })
  if (chosen !== null && isOpen()) form.categoryId = offered[chosen]!.id
}

export function categoriesIn(name: string, leaves: readonly Category[]): Category[] {
  return leaves.filter((leaf) => leaf.name.length > 1 && name.includes(leaf.name))
}

function pathText({ path }: Category): string {
  return path.map(({ name }) => name).join(' / ')
}
