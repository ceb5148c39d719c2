/*
 * Checks which errors count as a missing permission, and the text shown for each.
 */
import { expect, it } from 'vitest'
import { boardProblem } from './board-problem'

it.each([
  { error: { code: -2, msg: '' }, isDenied: true, text: '请联系平台运营开通权限' },
  { error: { code: 403, msg: '请先申请' }, isDenied: true, text: '请先申请' },
  { error: { code: 0, msg: '仅融资管理岗可查看' }, isDenied: true, text: '仅融资管理岗可查看' },
  { error: { code: 500, msg: '您无权查看该数据' }, isDenied: true, text: '您无权查看该数据' },
  { error: { code: 500, msg: '管理岗仅限工作日查询' }, isDenied: false, text: '管理岗仅限工作日查询' },
  { error: { statusCode: 403, data: '<html>' }, isDenied: false, text: '网络或服务异常，请稍后重试' },
  { error: { errMsg: 'request:fail timeout' }, isDenied: false, text: '网络或服务异常，请稍后重试' },
])('recognises a missing permission in $error: $isDenied', ({ error, ...problem }) => {
  // In the message, 仅 must come before 管理岗, so 管理岗仅限工作日查询 is no denial. An HTTP `statusCode` of
  // 403 is none either: only `code` counts.
  expect(boardProblem(error)).toEqual(problem)
})
