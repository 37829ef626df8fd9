import { seatsNamed, toSeat } from '../opinions'

/** What the storyteller and a player write to each other at night, in their own words. */

/** The seats that an answer names, also by bare numbers: "3 5". */
export function seatsChosen(text: string): number[] {
  const named = seatsNamed(text)
  return named.length ? named : [...new Set((text.match(/\d{1,2}/g) ?? []).map(toSeat))]
}

export const isQuestion = (text: string) => /[?？]|请|谁|哪|选/.test(text)
/** Whether a message lets a player know something: about seats, or a number, or whether there is somebody. */
export const isNews = (text: string) => !isQuestion(text) && /\d|号|有/.test(text)
