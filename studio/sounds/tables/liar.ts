import { type Cues, effect, musicLoop, rhythm, same, say, sayOver } from '../cue.ts'
import { deal, heartbeat, load, out, shot, slam, suspense } from '../effects.ts'
import { bluff } from '../music.ts'

const counts = ['一', '两', '三']

/** What a player claims to have put down: "两张 K". */
const claims: Cues = Object.fromEntries(
  ['A', 'Q', 'K'].flatMap((card) => counts.map((count, i) => [`${i + 1}${card}.mp3`, say(`${count}张 ${card}`, 'lad')])),
)

export const gamehMusic: Cues = {
  ...claims,
  'pzBg.mp3': musicLoop(bluff),
  'game_start.mp3': same('gameMusic/game_start.mp3'),
  'fps.mp3': rhythm(deal),
  'pdsb.mp3': say('轮到你了，请出牌。'),
  'zy.mp3': sayOver(slam, 0.12, '质疑！', 'lad'),
  // The doubted cards turn over, and all know.
  'bluff.mp3': sayOver(suspense, 2.8, '说谎！', 'lad'),
  'honest.mp3': sayOver(suspense, 2.8, '没说谎。', 'lad'),
  // The luck challenge: loaded, three times this heartbeat, the shot, and then out or lucky.
  'zdst.mp3': effect(load),
  'td.mp3': rhythm(heartbeat),
  'pdcg.mp3': effect(shot),
  'tt.mp3': sayOver(out, 0.45, '淘汰。', 'shadow'),
  'task_success_bgm.mp3': same('gameMusic/task_success_bgm.mp3'),
}
