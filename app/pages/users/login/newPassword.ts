/** What is wrong with a new password, typed twice; nothing when it is good. */
export function problemWith(password: string, again: string): string | undefined {
  if (password.length < 6) return '密码长度至少6位'
  return password === again ? undefined : '两次输入的密码不一致'
}
