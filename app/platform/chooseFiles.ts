/** Opens the phone's own chooser, or its camera. Nothing when the player thinks better of it. */
export const chooseFiles = ({ accept, multiple, camera = false }: { accept: string; multiple: boolean; camera?: boolean }) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept, multiple })
    if (camera) input.setAttribute('capture', 'user')
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => resolve([]))
    input.click()
  })
