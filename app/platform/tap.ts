/** Browsers are silent until the player has tapped somewhere. */

/** Runs at every tap, before anything that the tap does. */
export const onTap = (run: () => void) => addEventListener('click', run, { capture: true })

/** Plays now, or else with the next tap. */
export function playLoud(media: HTMLMediaElement) {
  media.play().catch(() => addEventListener('click', () => media.srcObject && playLoud(media), { capture: true, once: true }))
}
