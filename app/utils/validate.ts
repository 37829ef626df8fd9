/** A mobile number of mainland China. */
export const phoneRegex = /^1[3-9]\d{9}$/
export const emailRegex = /^[^\s@]+@[^\s@]+\.[^\s@]+$/

export const validatePhone = (text: string) => phoneRegex.test(text)
export const validateEmail = (text: string) => emailRegex.test(text)
