/** Runs inside the page: tries to use it as soon as it is there, and says when the app first reacted. */
const seek = () => {
  const field = document.querySelector('input[type=tel]')
  const button = document.querySelector('button[type=submit]')
  if (!field || !button) return requestAnimationFrame(seek)

  // With the terms accepted and no number, the button asks for one.
  document.querySelector('[role=checkbox]').click()
  button.click()
  const answer = () => {
    if (!document.body.textContent.includes('请输入正确的手机号')) return requestAnimationFrame(answer)
    field.value = '13900000000'
    field.dispatchEvent(new Event('input', { bubbles: true }))
    requestAnimationFrame(() => field.value && console.debug(performance.now()))
  }
  answer()
}
seek()
