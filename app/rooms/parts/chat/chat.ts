import { findRole } from '@/components/catalogue/findRole'
import { called, playerAt } from '@/rooms/seats'
import type { GamePartner } from '../../../../protocol/endpoints/chat'
import type { Role } from '../../../../protocol/endpoints/myCommon'
import { ASSISTANT } from '../../../../protocol/people'
import type { Seat } from '../../../../protocol/records'

export const isEvilSide = ({ talk_type }: Pick<GamePartner, 'talk_type'>) => talk_type === 2
export const isAssistant = ({ receiver_id }: Pick<GamePartner, 'receiver_id'>) => receiver_id === ASSISTANT

/** Tells conversations apart. */
export const keyOf = ({ receiver_id, talk_type }: Pick<GamePartner, 'receiver_id' | 'talk_type'>) => `${talk_type} ${receiver_id}`

/** Whom the chat opens with: the one that was asked for, else whoever has written, else the first. */
export const firstPartner = (partners: readonly GamePartner[], seat?: number) =>
  seat === undefined ? (partners.find(({ unread_num }) => unread_num > 0) ?? partners[0]) : partners.find(({ seq_id }) => seq_id === seat)

/** How many messages wait, and who wrote last of those who did. */
export function unreadOf(partners: readonly GamePartner[]): [total: number, newest: GamePartner | null] {
  const total = partners.reduce((sum, { unread_num }) => sum + unread_num, 0)
  return [total, partners.findLast(({ unread_num }) => unread_num > 0) ?? null]
}

/** What a storyteller may want to say to the player of a role. */
export interface TalkTip {
  name: string
  operation: string[]
  suggestion: string[]
}

/** The phrases for whoever sits there, by the role that they believe to have: the drunk is told what that role would hear. */
export function tipFor(
  seat: number | undefined,
  tips: readonly TalkTip[],
  seats: readonly Seat[],
  roles: readonly Pick<Role, 'id' | 'name'>[],
): TalkTip | undefined {
  const role = findRole(roles, playerAt(seats, seat)?.userGame.showRole)
  return role && tips.find(({ name }) => name === role.name)
}

/** The text with one more player in it: "3号", then "3号、5号". */
export const withSeat = (text: string, seat: number) => `${text}${/号\s*$/.test(text) ? '、' : ''}${called(seat)}`
