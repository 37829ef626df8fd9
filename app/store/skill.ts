import { defineStore } from 'pinia'
import { config } from '@/config'
import { storage } from '@/platform/storage'
import type { Skill } from '../../protocol/endpoints/myCommon'
import { setters } from './setters'

/** A seat that was picked for a skill or on a card. */
export interface Pick {
  playerIndex: number
  cdnPortraitUrl?: string
  equipAvatarFrame?: string
}
/** Places for picks: as many as the skill takes, empty ones included. */
export type Picks = (Pick | undefined)[]

/** What a used skill brought. It lasts for its round, also over a restart. */
export interface SkillResult {
  skillInfoRes?: string
  onsetSkillInfo?: string
  skillSelectUser?: Picks
  skillBtnShow?: boolean
  skillSelectStatus?: number
  skillSelectImage?: string
  avatarBoxBg?: string
  oldRoleId?: number
}

const RESULT = 'storageSkillRes'
const CHOSEN = 'selectCharacter'
const ROLE = 'roleInfo'

const DEVIL = 1
const POISONER = 3
/** The role whose sound is also heard at an execution. */
const EXECUTIONER = 19

const state = () => ({
  skillShow: false,
  skillList: [] as Skill[],
  /** Skills that tell every pick at once. */
  preApiRouteList: [] as Skill[],
  /** What the player can do in this phase. */
  selfNowStateusSkill: undefined as Skill | undefined,
  picks: [] as Picks,
  /** The skill was used in this phase. */
  skillBtnShow: false,
  chosen: storage.get<Pick[]>(CHOSEN) ?? [],
  skillIndexImage: '',
  characterSkillShow: false,
  roleInfo: storage.get<object>(ROLE),
  playerIndex: -1,
  result: storage.get<SkillResult>(RESULT) ?? {},
})
type State = ReturnType<typeof state>

const sized = (picks: Picks, count = 0): Picks => (count > 0 ? Array.from({ length: count }, (_, at) => picks[at]) : picks)
const pictureOf = (skills: Skill[], role: number) =>
  skills.find(({ oldRoleId }) => oldRoleId === role)?.skillSelectImage || `${config.musicUrl}/gameDvnAi/skill${role}.png`

/** What a role of the quick room can do now, whom the player picked for it, and what came of it. */
export const useSkill = defineStore('skill', {
  state,

  getters: {
    skillSelectUser: ({ picks, selfNowStateusSkill }) => sized(picks, selfNowStateusSkill?.skillSelectNum),
    selectCharacter: ({ chosen }) => chosen,
    skillOkAudio19: ({ skillList }) =>
      skillList.find(({ oldRoleId }) => oldRoleId === EXECUTIONER)?.skillOkAudio || `${config.musicUrl}/gamecMusic/skill_ok.mp3`,
    apiRoute1: ({ preApiRouteList }) => pictureOf(preApiRouteList, DEVIL),
    apiRoute3: ({ preApiRouteList }) => pictureOf(preApiRouteList, POISONER),

    // The kept result comes before the present state: it is what a player finds who comes back
    cachedStorageSkillRes: ({ result }) => result,
    cachedStorageSkillOldRoleId: ({ result, selfNowStateusSkill }) => result.oldRoleId ?? selfNowStateusSkill?.oldRoleId ?? -1,
    cachedStorageSkillSelectImage: ({ result, selfNowStateusSkill }) =>
      result.skillSelectImage ?? selfNowStateusSkill?.skillSelectImage ?? '',
    cachedStorageSkillSelectUser: ({ result, picks, selfNowStateusSkill }) =>
      sized(result.skillSelectUser ?? picks, selfNowStateusSkill?.skillSelectNum),
    cachedStorageSkillBtnShow: ({ result, skillBtnShow }) => result.skillBtnShow ?? skillBtnShow,
  },

  actions: {
    ...setters<State>()(
      ...(['skillShow', 'skillList', 'preApiRouteList', 'selfNowStateusSkill', 'skillBtnShow'] as const),
      ...(['skillIndexImage', 'characterSkillShow', 'roleInfo', 'playerIndex'] as const),
    ),
    setSkillSelectUser(picks: Picks) {
      this.picks = picks
    },
    setSelectCharacter(chosen: Pick[]) {
      this.chosen = chosen
    },
    setSelectCharacterStorage(chosen: Pick[]) {
      storage.set(CHOSEN, chosen)
    },
    setRoleInfoStorage(role: object) {
      storage.set(ROLE, Object.keys(role).length ? role : undefined)
    },
    /** Keeps what a skill brought; an empty record forgets it. */
    setStorageSkillRes(result: SkillResult) {
      this.result = result
      storage.set(RESULT, result)
    },
  },
})
