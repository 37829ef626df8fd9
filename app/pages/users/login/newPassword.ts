/** What can be wrong with a new password, typed twice. */
export const problemsWith = (password: string, again: string) => ({
  password: password.length < 6 && '密码长度至少6位',
  again: password !== again && '两次输入的密码不一致',
})
