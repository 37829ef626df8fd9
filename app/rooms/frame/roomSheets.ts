import type { RoomRoute } from '../../../protocol/rooms'

/** What each kind of room has in the sheets that all rooms share: settings, notice and invitations. */
interface RoomKind {
  /** Names the kind in links. */
  typeNmae: string
  /** What an invitation says: a headline, and the text after the room's number. */
  title: string
  summary: (size: number) => string
  /** The host chooses how many can play. */
  resizable?: true
  background?: true
  /** A player who sits there alone can't become a spectator: there would be nobody to watch. */
  company?: true
  /** The host has a notice for everybody. */
  notice?: true
  /** What the room can play instead, while nobody plays. */
  switches?: readonly (keyof typeof switches)[]
}

/** The games that a room can change to, by `zType`. */
export const switches = { 0: 'Korvane', 2: 'Drovask', 3: '骗子牌局' } as const

const table = (game: string) => (size: number) => `${game}${size}人局精彩对决，就差你了，点我加入>>`
const party = () => '来房间和有趣的小伙伴一起玩耍>>'

export const roomSheets: Record<RoomRoute, RoomKind> = {
  game_krv: { typeNmae: 'gameA', title: '来陪我一起Korvane', summary: table('Korvane'), resizable: true, background: true, switches: [3] },
  game_dvn: { typeNmae: 'gameB', title: '来陪我一起Drovask', summary: table('Drovask'), notice: true, switches: [3] },
  game_dvn_ai: { typeNmae: 'gameC', title: '来陪我一起Drovask', summary: table('Drovask') },
  game_krv_text: {
    typeNmae: 'gameD',
    title: '来陪我一起Korvane文字',
    summary: table('Korvane'),
    resizable: true,
    background: true,
    company: true,
  },
  game_krv_offline: { typeNmae: 'gameD', title: '来陪我一起Korvane文字', summary: table('Korvane'), resizable: true, company: true },
  game_leisure: { typeNmae: 'gameE', title: '差你一个,来陪我“派对房”', summary: party, notice: true },
  game_krv_lan: {
    typeNmae: 'gameG',
    title: '来陪我一起Korvane兰斯洛特局',
    summary: party,
    resizable: true,
    background: true,
    company: true,
    switches: [3],
  },
  game_liar: { typeNmae: 'gameH', title: '来陪我一起zado', summary: party, resizable: true, company: true, switches: [0, 2] },
}
