import { isTeenagerHour } from '../../../protocol/teenagers'

/** Who may come in. The service decides again; asking here first saves a refusal and opens the right dialog. */

export interface Visitor {
  /** 0 while the real name has to be verified. */
  realName: number | undefined
  /** 1 in teenager mode. */
  young: number | undefined
}

export function hindrance({ realName, young }: Visitor, now: number): 'realNameStatus' | 'youngStatus' | undefined {
  if (realName === 0) return 'realNameStatus'
  return young === 1 && !isTeenagerHour(now) ? 'youngStatus' : undefined
}
