/*
 * Answers the requests that change how a room is set up, what its notice says, who hosts it and
 * who may speak. Most handlers get their room from `hosted`, which lets through nobody but a host
 * who is in the room; `led` does the same for whoever leads the play. They check what was asked,
 * write it to the room and then call `changed`, which lets the people in it hear of it.
 */
import { game } from '../../protocol/endpoints/game'
import { gameC } from '../../protocol/endpoints/gameC'
import { lineTypes } from '../../protocol/lines'
import { LEADER, roomKinds } from '../../protocol/rooms'
import type { Account } from '../accounts/account'
import { cleanLines, typing } from '../accounts/words'
import { Refusal, serve } from '../api'
import { fields, id, oneOf } from '../shapes'
import { act } from './actions'
import { mayHave } from './backgrounds'
import { note, takeWord } from './record'
import { changed, exit, personIn, presentIn, type Room, roomOfGame, rooms } from './room'
import { isParty, isSeated, isWaiting, players, resize, robotToGo, whoSits } from './seats'

/** What the host sets in a room, and what everybody in it may read. */

function roomOf(zId: number, { uId }: Account): Room {
  const room = rooms.get(zId)
  // An unknown number and a room that the asker is not in get the same answer.
  if (!room || !personIn(room.round, uId)) throw new Refusal('你不在这个房间')
  return room
}

export function hosted(zId: number, account: Account): Room {
  const room = roomOf(zId, account)
  if (room.host !== account.uId) throw new Refusal('只有房主可以更改房间配置')
  return room
}

/** The room of whoever settles what is played: the storyteller, or the host where nobody tells a story. */
export function led(zId: number, account: Account): Room {
  const room = roomOf(zId, account)
  // While the leader's seat is empty, the host leads, also in a kind of room that has a
  // storyteller.
  const leader = whoSits(room.round, LEADER)?.uId ?? room.host
  if (leader !== account.uId) throw new Refusal(leader === room.host ? '只有房主可以更改房间配置' : '只有说书人可以操作')
  return room
}

/**
 * Checks everything before anybody has to go, so a refusal leaves the table as it was. Calling
 * `changed` is left to the caller.
 */
export function setSize(room: Room, nums: number) {
  const { min, max } = roomKinds[room.kind].players
  if (!isWaiting(room.round)) throw new Refusal('游戏中无法更改人数')
  if (!Number.isInteger(nums) || nums < min || nums > max) throw new Refusal(`房间人数为${min}到${max}人`)
  if (players(room.round).filter(({ robot }) => !robot).length > nums) throw new Refusal('入座的玩家太多了')
  // Robots make way for the smaller size. With 6 people and 4 robots, a size of 8 sends 2 robots
  // out. The people were found to fit above, so as long as there are too many players, a robot is
  // among them.
  while (players(room.round).length > nums) exit(room, robotToGo(room)!.uId)
  resize(room, nums)
}

serve(game.changeRoomType, { zId: id, type: oneOf(0, 1) }, ({ zId, type }, { account }) => {
  const room = hosted(zId, account)
  // `takesOneMore` passes over private rooms, so a quick match brings nobody into one.
  room.private = type === 1
  changed(room)
  return {}
})

serve(gameC.changeRoomRole, { zId: id, nums: id }, ({ zId, nums }, { account }) => {
  const room = hosted(zId, account)
  setSize(room, nums)
  changed(room)
  return {}
})

/** The evil roles that join by the number of players: ids joined by commas. */
function roleDataOf(value: unknown): string {
  // What is not an object counts as empty and gives "{}". Lists become text on the way: {"7": [3,
  // 5]} is kept as {"7":"3,5"}.
  const entries = Object.entries(value && typeof value === 'object' ? value : {})
  if (entries.some(([count, roles]) => !/^\d{1,2}$/.test(count) || !/^[\d,]{0,30}$/.test(String(roles)))) throw new Refusal('角色配置有误')
  return JSON.stringify(Object.fromEntries(entries.map(([count, roles]) => [count, String(roles)])))
}

serve(game.changeRoomRole, { zId: id, roleConfig: fields }, ({ zId, roleConfig: config }, { account }) => {
  const room = hosted(zId, account)
  // Read before the size is set, because `setSize` may send robots away and a refusal after that
  // would leave the room half changed.
  const roleData = roleDataOf(config.roleData)
  // A missing or unreadable `max` becomes NaN, which `setSize` refuses as no whole number.
  setSize(room, Number(config.max))
  room.options.roleData = roleData
  changed(room)
  return {}
})

serve(game.setRoomBg, { zId: id, goods_index: id }, ({ zId, goods_index }, { account }) => {
  const room = hosted(zId, account)
  if (!isWaiting(room.round)) throw new Refusal('游戏中无法更换背景')
  if (!mayHave(goods_index, account)) throw new Refusal('这个背景还没有解锁')
  room.background = goods_index
  changed(room)
  return {}
})

serve(game.bulletin, ({ zId, bulletin: text = '' }, { account }) => {
  const room = hosted(id(zId), account)
  takeWord(room, personIn(room.round, account.uId)!)
  const bulletin = cleanLines(text, 1000, '公告最多1000个字')
  // Spent after the text has passed, so a notice that is too long costs nothing here.
  typing.spend(account.uId)
  room.notice = bulletin
  // Taking the notice down leaves no line in the record.
  if (isParty(room) && bulletin) note(room, { mType: lineTypes.event, content: `公告栏:\n${bulletin}` })
  changed(room)
  return {}
})

serve(game.showBulletin, { zId: id }, ({ zId }, { account }) => ({ bulletin: roomOf(zId, account).notice }))

serve(game.Dravelchangehost, { gId: id, yUId: id }, ({ gId, yUId }, { account }) => {
  const { room } = presentIn(gId, account)
  act(room, account.uId, 'changehost', { yUId: String(yUId) })
  return {}
})

/** Takes the word from a player, or gives it back. */
serve(game.dravelSetSpeak, { gId: id, ySeqId: id, type: oneOf(1, 2) }, ({ gId, ySeqId, type }, { account }) => {
  const room = roomOfGame(gId)
  // Also refuses when no room plays this game: `room` is then undefined, and so is its host. Below
  // this line the room is there.
  if (room?.host !== account.uId) throw new Refusal('只有房主可以操作')
  // Where nobody leads, the host plays against those whom it would silence.
  if (!roomKinds[room.kind].leader) throw new Refusal('这个房间里不能禁言')
  // The same goes for a host who plays on among friends while somebody else leads.
  if (type === 1 && !isWaiting(room.round) && players(room.round).some(({ uId }) => uId === account.uId))
    throw new Refusal('游戏中只有说书人可以禁言')
  const person = whoSits(room.round, ySeqId)
  if (!person || !isSeated(person) || person.uId === account.uId) throw new Refusal('该玩家不在座位上')
  if (ySeqId === LEADER) throw new Refusal('说书人不能被禁言')
  person.muted = type === 1
  changed(room)
  return {}
})
