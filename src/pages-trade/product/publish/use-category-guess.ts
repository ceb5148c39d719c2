import { actionSheet } from '@/platform/action-sheet'
import { type Category, loadCategoryTree } from '@/store/category-tree'
import type { ProductForm } from './form'

/** More categories would not fit on the sheet. */
const MAX_OPTIONS = 6

type NamedGoods = Pick<ProductForm, 'productName' | 'categoryId' | 'grade'>

/**
 * Returns a function to call whenever the name of the goods has changed. If there is no category yet, it chooses the
 * one that the name mentions, or asks the user if there are several. A category that was chosen this way is removed
 * when the name no longer mentions it.
 */
export function useCategoryGuess(form: NamedGoods): () => Promise<void> {
  let guessed: Category | undefined

  return async function chooseCategory() {
    const name = form.productName
    const isOutdated = guessed && guessed.id === form.categoryId && !name.includes(guessed.name)
    if (isOutdated) Object.assign(form, { categoryId: null, grade: '' })

    const needsCategory = () => form.productName === name && !form.categoryId
    if (!needsCategory()) return
    const { leaves } = await loadCategoryTree().catch(() => ({ leaves: [] }))
    const found = categoriesIn(name, leaves)
    if (!found.length || !needsCategory()) return
    const offered = found.slice(0, MAX_OPTIONS)
    const chosen = found.length === 1 ? 0 : await actionSheet({ items: offered.map(pathText) })
    if (chosen === null || !needsCategory()) return
    guessed = offered[chosen]!
    form.categoryId = guessed.id
  }
}

export function categoriesIn(name: string, leaves: readonly Category[]): Category[] {
  return leaves.filter((leaf) => leaf.name.length > 1 && name.includes(leaf.name))
}

function pathText({ path }: Category): string {
  return path.map(({ name }) => name).join(' / ')
}
