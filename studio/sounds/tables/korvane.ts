import { type Cues, effect, music, musicLoop, same, say, sayOver, sayToAll } from '../cue.ts'
import { curtainUp, dark, doom, gaze, light, parry, revealed, stab, triumph, yourTurn } from '../effects.ts'
import { dealing, night } from '../music.ts'

/** Seats count from 0 in the names, from one in the words. */
const seats: Cues = Object.fromEntries(
  '一二三四五六七八九十'.split('').flatMap((number, i) => [
    [`${i}.mp3`, say(`${number}号`)],
    [`${i}player.mp3`, say(`${number}号玩家`)],
  ]),
)

const phases: Cues = {
  'game_start.mp3': sayOver(curtainUp, 0.75, '游戏开始。'),
  'fapai.mp3': music(dealing),
  'dd.mp3': effect(yourTurn),
  'set_team.mp3': say('请组队。'),
  'qiangzhilun.mp3': say('强制轮，组队失败，坏人获胜。'),
  'baohulun.mp3': say('保护轮，需要两张失败票。'),
  'team_talk.mp3': say('请依次发言。'),
  'leader_sure_team.mp3': say('请队长，确认队伍。'),
  'team_vote.mp3': say('请投票，票数过半，队伍通过。'),
  'team_fail.mp3': say('组队失败，下一位队长组队。'),
  'qiangzhilun_fail.mp3': say('强制轮，组队失败。', 'shadow'),
  'team_success.mp3': say('组队成功。'),
  'team_success_please_task.mp3': say('请队员，执行任务。'),
  'task_success_bgm.mp3': effect(light),
  'task_success.mp3': say('任务成功。'),
  'task_fail_bgm.mp3': effect(dark),
  'task_fail.mp3': say('任务失败。'),
  // "五号" "女神，请验人。" "请选择一名玩家。"
  'god.mp3': say('女神，请验人。'),
  'sel_player.mp3': say('请选择一名玩家。'),
  'god_bgm.mp3': effect(gaze),
  'gameC_god_bgm.mp3': same('gameMusic/god_bgm.mp3'),
  'god_sure_bgm.mp3': effect(revealed),
  // "三号玩家" "成为下一位女神。"
  'next_god.mp3': say('成为下一位女神。'),
  'kill_bad_talk.mp3': say('坏人请讨论，谁是梅林。', 'shadow'),
  'kill_fail_bgm.mp3': effect(parry),
  'kill_fail.mp3': say('刺杀失败，梅林还活着。'),
  'kill_success_bgm.mp3': effect(stab),
  'assassinate.mp3': same('gameMusic/kill_success_bgm.mp3'),
  'kill_success.mp3': say('刺杀成功，梅林倒下了。', 'shadow'),
  'good_success.mp3': sayOver(triumph, 1.1, '好人阵营，获得胜利！'),
  'bad_success.mp3': sayOver(doom, 1.1, '坏人阵营，获得胜利。', 'shadow'),
  // Night over every storyteller game.
  'night_background_music.mp3': musicLoop(night),
  'dd.wav': same('gameMusic/dd.mp3'),
  'fapai.wav': same('gameMusic/fapai.mp3'),
}

/** The night that begins a game round one table. Each line leaves time for the look that it calls for. */
const table: Cues = {
  'table-cards.mp3': sayToAll('请看手机，记住自己的身份。别让别人看到。', 7),
  'table-close.mp3': sayToAll('放下手机。所有人，闭上眼睛。', 2.5),
  'table-loner.mp3': sayToAll('除了奥伯伦。', 0),
  'table-evil.mp3': sayToAll('坏人，睁开眼睛，互相看一看。', 5),
  'table-evil-close.mp3': sayToAll('坏人，闭上眼睛。', 2),
  'table-boss.mp3': sayToAll('除了黑老大。', 0),
  'table-seer.mp3': sayToAll('坏人，竖起大拇指。梅林，睁开眼睛，看清坏人。', 5),
  'table-seer-close.mp3': sayToAll('放下大拇指。梅林，闭上眼睛。', 2),
  'table-knight.mp3': sayToAll('梅林，莫甘娜，竖起大拇指。派西维尔，睁开眼睛。', 5),
  'table-knight-close.mp3': sayToAll('放下大拇指。派西维尔，闭上眼睛。', 2),
  'table-open.mp3': sayToAll('天亮了。所有人，睁开眼睛。', 0.5),
}

/** A role introduces itself to its player (4000), and has the last word (12000). */
const roles: Cues = {
  // 梅林: 1 three missions failed, 2 won, 3 found by the assassin
  'ml-4000-1.mp3': say('我看得见黑暗，却不能说破。', 'elder'),
  'ml-4000-2.mp3': say('嘘，别让刺客知道，我是谁。', 'elder'),
  'ml-12000-1.mp3': say('我都看见了，却没能说服你们。', 'elder'),
  'ml-12000-2.mp3': say('黑暗散了，我也该歇歇了。', 'elder'),
  'ml-12000-3.mp3': say('还是，被你找到了。', 'elder'),
  // 派西维尔: as 梅林
  'pai-4000-2.mp3': say('两个梅林，哪个才是真的？', 'lad'),
  'pai-12000-1.mp3': say('我跟错人了。', 'lad'),
  'pai-12000-2.mp3': say('果然，我没有认错人！', 'lad'),
  'pai-12000-3.mp3': say('梅林！我没能护住你。', 'lad'),
  // 忠臣: as 梅林
  'zc-4000-1.mp3': say('我不知道敌人是谁，但我忠诚。', 'lad'),
  'zc-12000-1.mp3': say('忠诚，没能换来胜利。', 'lad'),
  'zc-12000-2.mp3': say('忠诚的人，终会胜利！', 'lad'),
  'zc-12000-3.mp3': say('梅林倒下了，是我大意了。', 'lad'),
  // 刺客: 1 three missions failed, 2 lost, 3 hit the seer
  'ck-4000-1.mp3': say('我只需要，一刀。', 'shadow'),
  'ck-4000-2.mp3': say('梅林，你藏好了吗？', 'shadow'),
  'ck-12000-1.mp3': say('刀还没出鞘，就赢了。', 'shadow'),
  'ck-12000-2.mp3': say('这一刀，刺偏了。', 'shadow'),
  'ck-12000-3.mp3': say('一刀，正中梅林。', 'shadow'),
  // 莫甘娜: 1 won, 2 lost
  'mgn-4000-1.mp3': say('今天，我也叫梅林。', 'woman'),
  'mgn-4000-2.mp3': say('说谎，要温柔一点。', 'woman'),
  'mgn-12000-1.mp3': say('骗过你们，真容易。', 'woman'),
  'mgn-12000-2.mp3': say('戏演完了，可惜没人鼓掌。', 'woman'),
  // 黑老大: 1 lost, 2 won
  'hld-4000-1.mp3': say('自己人，都得听我的。', 'demon'),
  'hld-4000-2.mp3': say('就算是梅林，也看不见我。', 'demon'),
  'hld-12000-1.mp3': say('收队，下次再来。', 'demon'),
  'hld-12000-2.mp3': say('从今天起，我说了算。', 'demon'),
  // 奥伯伦: 1 won, 2 lost
  'abl-4000-1.mp3': say('没人认识我，我也不认识谁。', 'shadow'),
  'abl-12000-1.mp3': say('我一个人，也能赢。', 'shadow'),
  'abl-12000-2.mp3': say('算了，反正没人记得我。', 'shadow'),
  // 爪牙: 1 won, 2 lost
  'zy-4000-1.mp3': say('老大指谁，我就打谁。', 'lad'),
  'zy-12000-1.mp3': say('老大，我们赢了！', 'lad'),
  'zy-12000-2.mp3': say('老大，任务，失败了。', 'lad'),
  // 好兰: 1 lost, 2 won
  'haoL-4000-1.mp3': say('今天我站在光里，明天呢？', 'lad'),
  'haoL-12000-1.mp3': say('光，熄灭了。', 'lad'),
  'haoL-12000-2.mp3': say('这一次，我选对了路。', 'lad'),
  // 坏兰: 1 lost, 2 won
  'huaiL-4000-1.mp3': say('今天我站在影子里，明天呢？', 'shadow'),
  'huaiL-12000-1.mp3': say('影子，终究怕光。', 'shadow'),
  'huaiL-12000-2.mp3': say('黑夜，欢迎我回家。', 'shadow'),
}

export const gameMusic: Cues = { ...seats, ...phases, ...table, ...roles }
