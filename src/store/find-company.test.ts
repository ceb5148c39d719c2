/*
 * Checks both directions of the match: a text that contains a company's name, and a text that is
 * part of one.
 */
import { expect, it } from 'vitest'
import { findCompanyByName } from './find-company'

const companies = ['保定青垄禾农产品有限公司', '保定青垄禾农产品有限公司徐水分公司', '丰屿湾秦记蔬菜商行'].map(
  (name, id) => ({ id, name }),
)

// The branch's seal contains the names of companies 0 and 1, and the longer one wins.
it.each([
  ['保定青垄禾农产品有限公司', 0],
  ['保定青垄禾农产品有限公司公章', 0],
  ['保定青垄禾农产品有限公司徐水分公司公章', 1],
  ['秦记蔬菜', 2],
  ['青垄禾', undefined], // could be either of two
  ['我的签名', undefined],
  ['', undefined],
  [null, undefined],
])('finds the company for the text "%s": %s', (text, id) => {
  expect(findCompanyByName(companies, text)?.id).toBe(id)
})
