/*
 * Checks the category tag and the stock text of a listing.
 */
import { expect, it } from 'vitest'
import { categoryChip, specAndStock } from './listing-texts'

// Names are compared without outer spaces, so ' 大白菜 ' repeats the title and the parent category is
// used.
it.each([
  { variety: '窖藏大白菜', categoryName: '大白菜', chip: '大白菜' },
  { variety: '大白菜', categoryName: ' 大白菜 ', categoryParentName: '叶菜类', chip: '叶菜类' },
  { variety: '大白菜', categoryName: '大白菜', categoryParentName: '大白菜', chip: '' },
])('tags $variety of $categoryName with "$chip"', ({ chip, ...listing }) => {
  expect(categoryChip({ id: 1, ...listing })).toBe(chip)
})

// A remaining quantity of 0 is shown as it is, not replaced by the quantity of 50.
it.each([
  { listing: { spec: '净菜', remainingQuantity: 0, quantity: 50, unit: '斤' }, text: '净菜 · 余 0斤' },
  { listing: { quantity: 12.5, unit: '吨' }, text: '余 12.5吨' },
  { listing: { spec: '净菜', quantityMode: 'unlimited', quantity: 50 }, text: '净菜' },
  { listing: { unit: '斤' }, text: '' },
])('shows specification and stock as "$text"', ({ listing, text }) => {
  expect(specAndStock({ id: 1, variety: '白菜', ...listing })).toBe(text)
})
