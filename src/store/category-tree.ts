import { type CategoryNode, fetchCategoryTree } from '@/api/catalogue'
import type { Id } from '@/core/format/id'
import { createCachedFetch } from '@/core/request/cached-fetch'

export interface Category {
  id: Id
  name: string
  /** 1 is the top level. */
  level: number
  /** Missing in the lowest categories, which are those that goods belong to. */
  below?: readonly Category[]
  /** From the top level down to this category. */
  path: readonly Category[]
}

export interface CategoryTree {
  roots: readonly Category[]
  leaves: readonly Category[]
  find(id: Id | null | undefined): Category | undefined
}

const tree = createCachedFetch(async () => {
  const nodes = await fetchCategoryTree()
  if (!nodes.length) throw new Error('[category] 类目树是空的')
  return treeOf(nodes)
})

/** Loads the tree once for the whole app. `const tree = useRecord(loadCategoryTree)` also handles failures. */
export function loadCategoryTree(): Promise<CategoryTree> {
  return tree.load()
}

export function treeOf(nodes: readonly CategoryNode[]): CategoryTree {
  const roots = nodes.map((node) => categoryOf(node, []))
  const all = roots.flatMap(withAllBelow)
  const byId = new Map(all.map((category) => [String(category.id), category]))
  return {
    roots,
    leaves: all.filter(({ name, below }) => name && !below),
    find: (id) => byId.get(String(id)),
  }
}

function categoryOf({ id, name, level, children }: CategoryNode, above: readonly Category[]): Category {
  const path = [...above]
  const category: Category = { id, name, level: level ?? above.length + 1, path }
  path.push(category)
  if (children?.length) category.below = children.map((child) => categoryOf(child, path))
  return category
}

function withAllBelow(category: Category): Category[] {
  return [category, ...(category.below ?? []).flatMap(withAllBelow)]
}

/** A category as a filter: the id for the back end, and the text for the user. */
export interface ChosenCategory {
  id: Id
  /** The name, after those of the levels above it if they are known: "蔬菜-叶菜类". */
  label: string
}

export function chosenCategory(category: Category | undefined): ChosenCategory | null {
  return category ? { id: category.id, label: category.path.map(({ name }) => name).join('-') } : null
}
