const SHORTEST = 8
export const LONGEST_PASSWORD = 20

/** What is wrong with a new password that the user has typed twice. '' if nothing is. */
export function newPasswordError(password: string, repeated: string): string {
  if (!password) return '请输入新密码'
  if (password.length < SHORTEST || password.length > LONGEST_PASSWORD) return '密码长度需 8~20 位'
  return password === repeated ? '' : '两次输入的密码不一致'
}
