/*
 * Checks the lookup, paths and leaves that `treeOf` derives from nested nodes.
 */
import { expect, it } from 'vitest'
import { treeOf } from './category-tree'

/**
 * 菌菇 is on the second level but brings `level: 3`, which counts more than its depth. Both `[]` and
 * null as `children` make a leaf.
 */
const tree = treeOf([
  {
    id: 1,
    name: '蔬菜',
    children: [
      { id: 11, name: '叶菜类', children: [{ id: '111', name: '大白菜' }] },
      { id: 12, name: '菌菇', level: 3, children: [] },
    ],
  },
  { id: 2, name: '水果', children: null },
])

it.each([
  { id: 111, level: 3, path: ['蔬菜', '叶菜类', '大白菜'] },
  { id: '11', level: 2, path: ['蔬菜', '叶菜类'] },
  { id: 12, level: 3, path: ['蔬菜', '菌菇'] },
  { id: 2, level: 1, path: ['水果'] },
])('finds category $id with its path', ({ id, level, path }) => {
  // Ids are compared as strings, so 111 finds the node with '111', and '11' the one with 11.
  const category = tree.find(id)
  expect([category?.level, category?.path.map(({ name }) => name)]).toEqual([level, path])
})

it('lists the categories without children, and finds none for an unknown id', () => {
  expect(tree.leaves.map(({ name }) => name)).toEqual(['大白菜', '菌菇', '水果'])
  expect([tree.find(''), tree.find(null), tree.find(999)]).toEqual([undefined, undefined, undefined])
})
