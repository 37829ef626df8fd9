/** The digits of what was typed, whichever keyboard wrote them. */
export const digitsIn = (typed: string) => typed.normalize('NFKC').replace(/\D/g, '')
