export interface Voice {
  /** Lowest and highest pitch in hertz. Mandarin needs a wide span, or its tones run into one another. */
  pitch: [low: number, high: number]
  /** Words a minute. */
  pace: number
  /** Size of the speaker's body: above 1 deeper and darker, below 1 smaller and lighter. */
  size: number
  /** Settings of the speech program's own voice: mouth shapes (`formant`), breath, roughness. */
  mouth?: string[]
  /** Breath between the words, 0 to 1. */
  air: number
  /** How much of the room is heard. */
  room: number
  /** Brightness above 2.5 kHz, in decibels. */
  bright: number
}

export const voices = {
  /** Leads every game: calm, warm, close. */
  storyteller: { pitch: [92, 205], pace: 195, size: 1, air: 0.3, room: 0.16, bright: -2 },
  /** Speaks for the evil side. */
  shadow: { pitch: [72, 150], pace: 178, size: 1.1, air: 0.5, room: 0.34, bright: -4 },
  /** The demon itself. */
  demon: { pitch: [66, 150], pace: 158, size: 1.2, air: 0.9, room: 0.45, bright: -4 },
  woman: { pitch: [165, 330], pace: 200, size: 0.87, air: 0.35, room: 0.14, bright: -4 },
  lad: { pitch: [120, 275], pace: 212, size: 0.94, air: 0.25, room: 0.14, bright: -2 },
  elder: { pitch: [84, 175], pace: 172, size: 1.03, air: 0.55, room: 0.18, bright: -3 },
} satisfies Record<string, Voice>

export type Speaker = keyof typeof voices
