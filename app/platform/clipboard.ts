/** What the phone carries from one app to another. */
interface Clipboard {
  /** Answers whether the text can now be pasted. */
  write(text: string): Promise<boolean>
}

/** Browsers keep the clipboard for secure addresses; elsewhere a selected field still does it. */
function copyFromField(text: string): boolean {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}

export const clipboard: Clipboard = {
  write: (text) =>
    navigator.clipboard
      ? navigator.clipboard.writeText(text).then(
          () => true,
          () => copyFromField(text),
        )
      : Promise.resolve(copyFromField(text)),
}
