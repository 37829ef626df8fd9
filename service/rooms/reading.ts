/*
 * Answers questions about a game that its status leaves out, in two groups. While somebody is in a
 * room, a game id leads through the room to its round or its options. A finished game is instead
 * looked up by its id, opened to those who may read it, and turned into one result as the viewer
 * sees it. The result page and the replay both start from that result and add their own view of
 * the same story.
 */
import { chat } from '../../protocol/endpoints/chat'
import { game } from '../../protocol/endpoints/game'
import { gameB } from '../../protocol/endpoints/gameB'
import type { SeatEntry } from '../../protocol/records'
import { AFTERWARDS, type TeamGameOver } from '../../protocol/status'
import { type Account, accountOf } from '../accounts/account'
import { userRecord } from '../accounts/profile'
import { flag, Refusal, serve } from '../api'
import { chosenRoles } from '../catalogue/editions'
import { roleRecord } from '../catalogue/records'
import { DEMON, MINION, OUTSIDER, roleOf, TOWNSFOLK } from '../catalogue/roles'
import { games } from '../games'
import { roundTitle } from '../games/town/town'
import { STARTING } from '../games/waiting'
import { finishedGame } from './finished'
import { personIn, presentIn, roomOfGame, roundOf } from './room'

/** What phones read of a game beside its status: the votes, the tokens to mark others with, the result and the replay. */

/** The round of a game, for somebody who is in its room. */
function roundFor(account: Account, gameId: string | undefined) {
  const { room } = presentIn(gameId, account)
  return { room, round: roundOf(room, gameId) }
}

serve(chat.DravelGameVoteDataRequest, ({ gameId }, { account }) => {
  const { room, round } = roundFor(account, gameId)
  return round.phase.status > STARTING ? (games[room.kind]?.votes?.(round.phase) ?? []) : []
})

serve(gameB.get_game_role_tag, ({ gameId }, { account }) => {
  // The tags come from the room's present options, so each game id that leads to this room gives
  // the same ones. The lookup also settles whether the caller may ask.
  const { room } = roundFor(account, gameId)
  return chosenRoles(room.options).map((role) => ({ id: role.id, name: role.name, image: roleRecord(role).image_small }))
})

/** Whoever played a game may read it, and whoever is still in its room. */
function finishedFor({ uId }: Account, gId: number) {
  const found = finishedGame(gId)
  const room = roomOfGame(gId)
  // The second way in looks at who is in the room now, not at who played: somebody who came later
  // may read the game too. An unknown game and a forbidden one get the same refusal.
  if (!found || !(found.people.some((person) => person.uId === uId) || (room && personIn(room.round, uId)))) throw new Refusal('没有找到这局游戏')
  return found
}

/** Both sides of a finished game. */
function readBy(viewer: Account, gId: string | undefined) {
  const found = finishedFor(viewer, Number(gId))
  const { people, endings, best, result } = found

  const entries = people.flatMap(({ uId, seat }): { good?: boolean; entry: SeatEntry }[] => {
    const [account, ending] = [accountOf(uId), endings[seat]]
    // Endings are kept by seat. Whoever has no ending there, or no account, is left out of the
    // entries and so of both sides.
    if (!account || !ending) return []
    const { role, good } = ending
    const userGame = { seqId: seat, isReady: 0, isOffline: 0, isDie: 0, canSpeak: 1, selfRole: role, showRole: role } as const
    // An ending without a side marks the host. Such an entry lands in neither list below, as
    // undefined equals neither true nor false.
    const entry: SeatEntry = { isEmpty: 0, isSelf: flag(account === viewer), isHost: flag(good === undefined), userGame, ...userRecord(account, viewer) }
    return [{ good, entry }]
  })
  const side = (wanted: boolean) => {
    const user = entries.flatMap(({ good, entry }) => (good === wanted ? entry : []))
    return { userNum: user.length, user: user.sort((a, b) => a.userGame.seqId - b.userGame.seqId) }
  }
  const self = entries.find(({ entry }) => entry.isSelf)
  const told = {
    gameResult: result,
    addExperience: self ? endings[self.entry.userGame.seqId]!.experience : 0,
    user: self?.entry,
    medalCompleteList: found.medals[viewer.uId] ?? [],
    niceUser: side(true),
    badUser: side(false),
    niceMvpSeqId: best.good,
    badMvpSeqId: best.evil,
  } satisfies TeamGameOver
  return { found, told, isBad: flag(self?.good === false) }
}

serve(gameB.real_overdata, ({ gameId }, { account }) => {
  const { found, told, isBad } = readBy(account, gameId)
  return { ...told, bolSelfBad: isBad, gameUserStreamList: found.cards, streamList: found.story.map(({ round, lines }) => ({ round, string: lines.join('；') })) }
})

serve(game.gameDuplication, ({ gId }, { account }) => {
  const { found, told } = readBy(account, gId)
  // A role that the catalogue doesn't know counts in no group.
  const count = (group: number) => Object.values(found.endings).filter(({ role }) => roleOf(role)?.group === group).length
  return {
    ...told,
    roleSetting: { villagerNums: count(TOWNSFOLK), outSidersNums: count(OUTSIDER), clawNums: count(MINION), devilNums: count(DEMON) },
    gameStreamList: found.story.map(({ round, lines }) => ({ roundTitle: round === AFTERWARDS ? '游戏结束' : roundTitle(round), actionRecord: lines })),
  }
})
