import type { Component } from 'vue'
import Tick from '~icons/ph/check-bold'
import Hand from '~icons/ph/hand-palm-fill'
import Megaphone from '~icons/ph/megaphone-fill'
import type { SeatEntry } from '../../../protocol/records'

/** How a player's picture is drawn. */
export interface SeatView {
  portrait?: string
  /** A still frame, and one that moves with the extra size that it needs. */
  frame?: string
  svga_frame?: string
  avatar_frame_Wh?: number
  is_show_frame?: boolean
  /** The ring of the player's own that moves while they speak, and whether they do. */
  svga_speak?: string
  svga_speak_show?: boolean
  /** A shadow around the portrait. */
  shadow?: string
  /** Covers the portrait with what befell the player, and where they went. */
  if_mask?: boolean
  is_die?: boolean
  die_text?: string
  is_offline?: boolean
  /** No vote is left. */
  is_vote?: boolean
  cover_icon?: Component
  user_name?: string
  /** Who the player is in the game, as far as the viewer may know. */
  user_identity?: string
  user_identity_color?: string
  /** The seat, from 0 on. */
  seq_id?: number
}

/** A player's own picture, whatever is played. */
export const pictureOf = ({ userBase }: { userBase: Partial<SeatEntry['userBase']> }): SeatView => ({
  portrait: userBase.cdnPortraitUrl,
  frame: userBase.equipAvatarFrame,
  svga_frame: userBase.equipAvatarFrameIndex,
  avatar_frame_Wh: userBase.equipAvatarFrameWhNum,
})

/** What a game shows on a seat beside the player's own picture. */
export interface SeatLook extends SeatView {
  /** In a great moment: whom it is not about, who is only seen, who has won and who has lost. */
  light?: 'away' | 'seen' | 'won' | 'lost'
  /** The role pops up after so many milliseconds. */
  pops?: number
  ring?: keyof typeof rings
  /** Stands in the arch of a team. */
  isInTeam?: boolean
  /** Up to three, the most important one first. They hang beside the picture, towards the table. */
  signs?: readonly Sign[]
  /** Notes below them, by their first character or number. */
  tags?: Tag[]
}

/** What hangs beside a picture: what somebody holds, their office, the choice of now, and beside the role what the player guesses. Others take what is free. */
export const place = { holds: 1, office: 2, now: 3, guess: 4 } as const
type Place = (typeof place)[keyof typeof place]

/** A round icon on the edge of a picture. Its word is for those who hear the seat read out. */
export interface Sign {
  name: string
  icon: Component
  colour: string
  place?: Place
}

export interface Tag {
  name: string
  color: string
  place?: Place
  /** The player's own note: a square, where the game's are round. */
  isOwn?: true
}

/** The tag of the host, who opened the room or was given it. */
export const HOST: Tag = { name: '房主', color: '#94e49b' }

/** What a page tells of a seat. It runs for each seat by itself, so only seats that change are drawn anew. */
export type Dress = (seat: SeatEntry) => SeatLook | undefined

export const rings = {
  self: 'var(--lamp)',
  speaking: 'var(--state-voice)',
  pickable: 'var(--state-voice)',
  picked: 'var(--lamp)',
  nominated: 'var(--camp-demon)',
  target: 'var(--state-danger)',
} as const

/** The signs that several games know. A game brings others of its own. */
export const signs = {
  ready: { name: '已准备', icon: Tick, colour: 'var(--state-ready)', place: place.now },
  picked: { name: '已选', icon: Tick, colour: 'var(--lamp)', place: place.now },
  voted: { name: '已投票', icon: Hand, colour: 'var(--cream)', place: place.now },
  nominated: { name: '被提名', icon: Megaphone, colour: 'var(--camp-demon)', place: place.now },
} satisfies Record<string, Sign>

export const initial = ({ name }: Tag) => /^\d+|./u.exec(name)?.[0]

/** Roles of one camp, to guess who somebody is. */
export interface RoleGroup {
  headerColor: string
  roles: { roleId: number; roleName: string }[]
}
