/*
 * Ties addresses to what the storyteller's game does at them, in four tables. The calls table
 * turns an address into the name of a move, which the table of moves then looks after. The reads
 * hand back an answer drawn from the state, the memory or the options, and the choices yield
 * either new options or a direct answer. Whatever may not be done is turned down by throwing a
 * Refusal with the text to show.
 */
import { phase } from '../../../protocol/games/drovask'
import { WAITING } from '../../../protocol/games/phases'
import { chat } from '../../../protocol/endpoints/chat'
import { game } from '../../../protocol/endpoints/game'
import { gameB } from '../../../protocol/endpoints/gameB'
import { myCommon } from '../../../protocol/endpoints/myCommon'
import { short } from '../../../protocol/endpoints/short'
import { numbersIn, Refusal } from '../../api'
import { chosen, chosenRoles } from '../../catalogue/chosen'
import { roleRecord } from '../../catalogue/records'
import { fabledRoles } from '../../catalogue/roles'
import { offeredEdition, playEdition } from '../../catalogue/editions'
import type { Addressed, Choose, GameState, Read, Tell } from '../game'
import { isNews } from '../town/answers'
import { draw, TOO_FEW_ROLES } from '../town/counts'
import { SPY } from '../town/roles'
import { overdata, replay } from '../town/results'
import { seatsOf, STORYTELLER } from '../town/town'
import { between } from '../whispers'
import { nightCourse } from './nightCourse'
import { nightNews } from './nightNews'
import type { ToldTown } from './state'
import { tips, told } from './tips'

/** What the storyteller's game does and tells at addresses of its own. */

export const calls: Addressed<string> = [
  [gameB.dravel_status_switch, 'switch'],
  [gameB.dravel_set_executed, 'execute'],
  [gameB.dravel_launchnomination, 'launch'],
  [gameB.dravel_realnomination, 'nominate'],
  [gameB.dravel_join_sub_channel, 'changeplace'],
  [gameB.send_night_news, 'inform'],
  [gameB.settle_night, 'settle'],
  [gameB.dravel_become, 'become'],
  [game.dravelSetDie, 'kill'],
  [game.dravelSetStopVote, 'stopvote'],
  [game.dravelOver, 'end'],
  [game.dravelLaunchVote, 'callvote'],
  [myCommon.changedravelrealroomrole, 'deal'],
]

/** The roles of the script, to mark others with. */
const tags: Read = (_state, _seat, { options }) =>
  chosenRoles(options).map((role) => ({ id: role.id, name: role.name, image: roleRecord(role).image_small }))

/**
 * Without a game, or while its roles are still being chosen, there are no cards to give tips on,
 * so the storyteller gets an empty list and not a refusal.
 */
const tipsForTeller: Read<ToldTown> = (state, seat) => {
  if (seat !== STORYTELLER) throw new Refusal('只有说书人可以查看')
  return state && state.status !== phase.casting ? tips(state) : []
}

const newsForTeller: Read<ToldTown> = (state, seat, _moment, memory) => {
  if (seat !== STORYTELLER) throw new Refusal('只有说书人可以查看')
  return state && state.status !== phase.casting ? nightNews(state, memory) : []
}

/**
 * A missing state is refused here with the same text as a wrong seat, where the two reads above
 * answer with an empty list.
 */
const courseForTeller: Read<ToldTown> = (state, seat, moment, memory) => {
  if (seat !== STORYTELLER || !state) throw new Refusal('只有说书人可以查看')
  return nightCourse(state, memory, moment)
}

/** What the spy learns: the storyteller reads it off the cards, the spy passes on what they were told last. */
const spyNews: Read<ToldTown> = (state, seat, _moment, memory) => {
  const spies = state ? seatsOf(state).filter((at) => state.players[at]!.shown === SPY) : []
  // Runs only when a spy asks. The last line that counts as news wins, so later chat in either
  // direction does not hide it.
  const heard = () => between(memory, seat, STORYTELLER).findLast(({ from, text }) => from === STORYTELLER && isNews(text))?.text
  // Without a state there are no spies, so told is not reached with an undefined state. A seat
  // that is neither storyteller nor spy gets false here and meets the same refusal as a spy who
  // has heard nothing yet.
  const strContent = seat === STORYTELLER ? spies.map((spy) => told(state!, spy))[0] : spies.includes(seat) && heard()
  if (!strContent) throw new Refusal('说书人还没有告诉你消息')
  return { strContent }
}

export const reads: Addressed<Read<ToldTown>> = [
  [chat.DravelGameVoteDataRequest, (state) => state?.votes ?? []],
  [gameB.get_game_role_tag, tags],
  [gameB.game_story_game_talk_tips, tipsForTeller],
  [gameB.get_night_news, newsForTeller],
  [gameB.get_night_course, courseForTeller],
  [game.dravelGetSpyContent, spyNews],
]

/** Until the roles are dealt, the storyteller may choose another script. */
function beforeDeal({ status }: GameState) {
  if (status !== WAITING && status !== phase.casting) throw new Refusal('游戏中无法更换剧本')
}

const chooseEdition: Choose = ({ edition_id }, { state, host }) => {
  beforeDeal(state)
  const edition = offeredEdition(Number(edition_id), host)
  if (!edition) throw new Refusal('没有找到这个剧本')
  playEdition(host, edition.id)
  return { options: chosen(edition) }
}

const MOST_FABLED = 3
/**
 * The limit counts the ids before unknown ones are dropped, so four ids are refused even if one of
 * them names no fabled role. The rest are joined by commas: 4 and 9 become '4,9'.
 */
const chooseFabled: Choose = ({ fabled_ids }) => {
  const ids = numbersIn(fabled_ids)
  if (ids.length > MOST_FABLED) throw new Refusal('传奇角色最多设置三个')
  return { options: { fabledIds: String(ids.filter((wanted) => fabledRoles.some(({ id }) => id === wanted))) } }
}

/**
 * Only proposes roles: the ids go back in the answer, and neither state nor options change. The
 * deal move gives out the cards later, from the roleConfig sent with it.
 */
const drawRoles: Choose = ({ nums }, { state }, { options, random }) => {
  beforeDeal(state)
  const picked = draw(Number(nums), chosenRoles(options), random)
  if (!picked) throw new Refusal(TOO_FEW_ROLES)
  return { answer: { roleConfig: picked.map(({ id }) => id) } }
}

export const choices: Addressed<Choose> = [
  [myCommon.setedition, chooseEdition],
  [gameB.set_fabled, chooseFabled],
  [game.dravelRoleRandom, drawRoles],
]

export const results: Addressed<Tell> = [
  [gameB.real_overdata, overdata],
  [short.gameBO, overdata],
  [game.gameDuplication, replay],
]
