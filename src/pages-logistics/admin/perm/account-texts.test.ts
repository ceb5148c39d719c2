/*
 * Checks which name stands for an administrator's account, how titles are split, and what the
 * search matches. Names that look like passwords must not be shown, nor be found by a search.
 */
import { expect, it } from 'vitest'
import { accountName, matchesKeyword, ownName, titlesOf } from './account-texts'

// `shown` is the expected `accountName` and `own` the expected `ownName`, which is the same unless
// a case states it. They differ where the name is empty or hidden: one may fall back to the user
// name, the other gives 管理员.
it.each([
  { name: ' 丁望山 ', userName: 'ding', shown: '丁望山' },
  { name: ' ', userName: 'ding', shown: 'ding' },
  { name: null, userName: null, shown: '未命名账号' },
  { name: 'PassWord88', userName: 'ding', shown: 'ding', own: '管理员' },
  { name: '初始口令', userName: 'pwd123', shown: '未命名账号', own: '管理员' },
  { name: '', userName: 'pwd123', shown: '未命名账号', own: '管理员' },
])('shows the account $name, $userName as "$shown"', ({ shown, own = shown, ...account }) => {
  expect([accountName(account), ownName(account)]).toEqual([shown, own])
})

// Empty pieces around a slash are dropped, and an account without titles gets 管理员.
it('splits the titles of an account', () => {
  expect(titlesOf({ adminTitle: '系统管理员 / 运营调度/' })).toEqual(['系统管理员', '运营调度'])
  expect([titlesOf({}), titlesOf({ adminTitle: ' / ' })]).toEqual([['管理员'], ['管理员']])
})

it('finds an account by the texts on screen, never by a hidden name', () => {
  const admin = { id: 1, name: '密码88', userName: 'Wei_Dispatch', phone: '13800000040', adminTitle: '运营调度' }
  // A blank keyword matches every account. Otherwise spaces around it and its case don't matter: '
  // wei_d' finds Wei_Dispatch.
  expect(['', '  ', '138', ' wei_d', '调度', '运营'].every((keyword) => matchesKeyword(admin, keyword))).toBe(true)
  expect(matchesKeyword(admin, '密码')).toBe(false)
})
