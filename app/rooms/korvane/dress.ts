import Crown from '~icons/ph/crown-simple-fill'
import Dagger from '~icons/ph/knife-fill'
import Done from '~icons/ph/check-bold'
import Swap from '~icons/ph/arrows-left-right-bold'
import Sword from '~icons/ph/sword-fill'
import { phase } from '../../../protocol/games/korvane'
import type { SeatEntry } from '../../../protocol/records'
import type { KorvaneStatus } from '../../../protocol/status'
import { called } from '../seats'
import { place, type SeatLook, type Sign, signs, type Tag } from '../frame/look'
import { labelOf } from './roles'
import { hasChanged, isEvilNow, isFaceToFace, killerIn } from './sides'

const marks = {
  captain: { name: '队长', icon: Crown, colour: 'var(--camp-fabled)', place: place.holds },
  sword: { name: '宝剑', icon: Sword, colour: 'var(--money-diamond)', place: place.holds },
  spoken: { name: '发言结束', icon: Done, colour: 'var(--state-ready)', place: place.now },
  target: { name: '被选中', icon: Dagger, colour: 'var(--state-danger)', place: place.now },
  // Whoever changes sides keeps the name that was dealt. This stands beside it, where others' roles are guessed.
  evilNow: { name: '现在是坏人', icon: Swap, colour: 'var(--side-evil)', place: place.guess },
  goodNow: { name: '现在是好人', icon: Swap, colour: 'var(--side-good)', place: place.guess },
} satisfies Record<string, Sign>

export const GODDESS: Tag = { name: '神', color: 'var(--camp-traveller)', place: place.office }

/** The marks of an attack: who of the evil side takes this player for the seer. */
function attacks({ attackData = [], attackResultData = [] }: SeatEntry['userGame'], killer: number): { signs: Sign[]; tags: Tag[] } {
  const all = [...attackData, ...attackResultData]
  return {
    signs: all.some(({ launchAttackRoleId }) => launchAttackRoleId === killer) ? [marks.target] : [],
    tags: all.flatMap(({ launchAttackRoleId, launchAttackSeqId: seat }) =>
      launchAttackRoleId === killer ? [] : { name: `${called(seat)}选中`, color: 'var(--state-danger)' },
    ),
  }
}

/** What everybody at the table sees of a seat, and what only this player may know. */
export function dress({ userGame }: SeatEntry, status: KorvaneStatus): SeatLook {
  const { game } = status
  if (game.status <= phase.starting) return {}
  const { isCaptain, isMember, isGoddess, isSwordHolder, overSpeech, seqId, showRole } = userGame
  const label = labelOf(showRole)
  const attack = attacks(userGame, killerIn(status))
  const hasDecided = game.statusData.doneSeqIdList.includes(seqId)
  const shown: [Sign, unknown][] = [
    [signs.voted, hasDecided],
    [marks.spoken, overSpeech && status.floor === '' && !isFaceToFace(status)],
    [marks.captain, isCaptain],
    [marks.sword, isSwordHolder],
    [isEvilNow(showRole, status) ? marks.evilNow : marks.goodNow, hasChanged(showRole, status)],
  ]
  return {
    // Whoever has the word alone can be seen even while they are silent.
    ...(status.floor === seqId && { ring: 'speaking' }),
    ...(label && { user_identity: label.name, user_identity_color: label.colour }),
    // Whoever may still change the team sees the own picks in its place.
    isInTeam: isMember === 1 && !(game.status === phase.confirm && status.user.userGame.isCaptain),
    signs: [...attack.signs, ...shown.flatMap(([sign, is]) => (is ? sign : []))],
    tags: [...(isGoddess ? [GODDESS] : []), ...attack.tags],
  }
}
