/** Tells how many px at the lower edge of the page the phone's keyboard covers, whenever that changes. The answer ends it. */
export function onKeyboard(tell: (height: number) => void): () => void {
  const view = globalThis.visualViewport
  if (!view) return () => {}
  const look = () => {
    const hidden = innerHeight - view.height - view.offsetTop
    // Bars of the browser come and go; no keyboard is that flat. A zoomed page hides nothing.
    tell(hidden > 120 && view.scale < 1.1 ? Math.round(hidden) : 0)
  }
  view.addEventListener('resize', look)
  view.addEventListener('scroll', look)
  return () => {
    view.removeEventListener('resize', look)
    view.removeEventListener('scroll', look)
    tell(0)
  }
}
