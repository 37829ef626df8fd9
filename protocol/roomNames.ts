import type { RoomRoute } from './rooms'

/** What each kind of room is called. The names stand by themselves, for they are all that the app's first page needs of the rooms. */
export const roomNames: Readonly<Record<RoomRoute, string>> = {
  game_krv: 'Korvane语音',
  game_krv_lan: 'Korvane兰斯洛特',
  game_krv_text: 'Korvane文字',
  game_krv_offline: 'Korvane面杀',
  game_dvn: 'Drovask真人说书',
  game_dvn_ai: 'Drovask快速局',
  game_liar: '骗子牌局',
  game_leisure: '娱乐房',
}
