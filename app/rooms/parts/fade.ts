/** Lets something go slowly, as `@leave` of a transition without styles. Those would measure the whole page in the middle of a change, which slow phones feel. */
export const fade = (element: Element, gone: () => void) => (element.animate({ opacity: 0 }, { duration: 220, fill: 'forwards' }).onfinish = gone)
