import { actionSheet } from '@/platform/action-sheet'
import { type Category, loadCategoryTree } from '@/store/category-tree'
import type { ProductForm } from './form'

/** More would not fit on the sheet. */
const MOST_OFFERED = 6

type NamedGoods = Pick<ProductForm, 'productName' | 'categoryId' | 'grade'>

/**
 * For each time that goods have got a name: takes the category that it mentions, and asks where it mentions several. One
 * that was taken so goes when the name says something else.
 */
export function useCategoryOfName(form: NamedGoods): () => Promise<void> {
  let taken: Category | undefined

  return async function chooseCategory() {
    const name = form.productName
    const isOld = taken && taken.id === form.categoryId && !name.includes(taken.name)
    if (isOld) Object.assign(form, { categoryId: null, grade: '' })

    const isOpen = () => form.productName === name && !form.categoryId
    if (!isOpen()) return
    const { leaves } = await loadCategoryTree().catch(() => ({ leaves: [] }))
    const found = categoriesIn(name, leaves)
    if (!found.length || !isOpen()) return
    const offered = found.slice(0, MOST_OFFERED)
    const chosen = found.length === 1 ? 0 : await actionSheet({ items: offered.map(pathText) })
    if (chosen === null || !isOpen()) return
    taken = offered[chosen]!
    form.categoryId = taken.id
  }
}

export function categoriesIn(name: string, leaves: readonly Category[]): Category[] {
  return leaves.filter((leaf) => leaf.name.length > 1 && name.includes(leaf.name))
}

function pathText({ path }: Category): string {
  return path.map(({ name }) => name).join(' / ')
}
