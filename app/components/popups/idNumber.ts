/** Region, birthday, number, and a last digit or X. The service also does the sums. */
export const idNumber = /^[1-9]\d{5}[1-9]\d{3}(0\d|1[0-2])([0-2]\d|3[01])\d{3}[\dX]$/

/** Keyboards begin with small letters. */
export const tidyIdNumber = (typed: string) => typed.replace(/\s/g, '').toUpperCase()
