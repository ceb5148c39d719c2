/*
 * Checks which task sections taskSectionsForRoles gives to users, in which order, with disabled
 * ones in brackets.
 */
import { expect, it } from 'vitest'
import { taskSectionsForRoles } from './task-sections'

// The first role's sections come first, and a shared one such as 我的报价 appears once, at its first
// place. Without a role that has sections, users get those for buying.
it.each([
  { roles: [], titles: '我的意向 我的报价 待确认订单' },
  { roles: ['inspector_org'], titles: '我的意向 我的报价 待确认订单' },
  { roles: ['farmer', 'seller'], titles: '(待确认交易) 收到报价 我的报价 待发货' },
  { roles: ['buyer', 'seller'], titles: '我的意向 我的报价 待确认订单 (待确认交易) 收到报价 待发货' },
  { roles: ['seller', 'buyer'], titles: '(待确认交易) 收到报价 我的报价 待发货 我的意向 待确认订单' },
  { roles: ['supplier'], titles: '(送货单) (过磅确认) (对账)' },
])('shows users with the roles $roles: $titles', ({ roles, titles }) => {
  const shown = taskSectionsForRoles(roles).map(({ title, disabled }) => (disabled ? `(${title})` : title))
  expect(shown.join(' ')).toBe(titles)
})
