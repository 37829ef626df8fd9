/** In a row of tabs or of choices the arrows go to the next one and choose it. */
const steps: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

addEventListener('keydown', (event) => {
  const { target, key } = event
  const by = steps[key]
  const here = by && target instanceof Element ? target.closest('button:is([role=tab], [role=radio])') : undefined
  const row = here?.closest('[role=tablist], [role=radiogroup]')
  if (!by || !here || !row) return
  event.preventDefault()
  const all = [...row.querySelectorAll<HTMLElement>('[role=tab], [role=radio]:enabled')]
  const next = all.at((all.indexOf(here as HTMLElement) + by) % all.length)
  next?.focus()
  next?.click()
})
