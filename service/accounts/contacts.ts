import { Refusal } from '../api'

/**
 * One phone number, one text: "+8613800138000", however the code and the number were written.
 * Without a code it is a number of mainland China.
 */
export function phoneOf(areaCode: string | undefined, telNum: string | undefined): string {
  const area = (areaCode || '+86').replace(/\D/g, '')
  const number = (telNum ?? '').replace(/[\s()-]/g, '')
  const valid = area === '86' ? /^1\d{10}$/.test(number) : /^\d{4,14}$/.test(number) && area.length + number.length <= 15
  if (!area || !valid) throw new Refusal('请输入正确的手机号')
  return `+${area}${number}`
}

/** A mail address as it is kept: one address, one text, in small letters. */
export function mailOf(mail: string | undefined): string {
  const address = (mail ?? '').trim().toLowerCase()
  if (address.length > 60 || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)) throw new Refusal('请输入正确的邮箱地址')
  return address
}
