import { device } from '@/platform/device'

/**
 * How something goes, for a transition without styles: `<Transition :css="false" @leave="fade">`. With styles it would
 * have the whole page measured in the middle of a change, which slow phones feel. What goes takes no more taps.
 */
const leaving = (to: PropertyIndexedKeyframes) => (element: Element, gone: () => void) => {
  element.toggleAttribute('inert', true)
  // Beside the one it came with, the phone wouldn't run this animation by itself.
  ;(element as HTMLElement).style.animation = 'none'
  element.animate(to, { duration: device.isCalm() ? 0 : 220, fill: 'forwards' }).onfinish = gone
}

export const fade = leaving({ opacity: 0 })
export const sink = leaving({ translate: '0 110%' })
