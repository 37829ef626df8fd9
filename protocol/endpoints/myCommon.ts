import { im, main, type None } from '../endpoint'
import type { Flag } from '../records'

type Page = { page: number; page_size: number }
type Search = Page & { keywords?: string }
/** `is_hot` and `is_new` choose the tab; `mine` those that the player follows, or made. */
export type Workshop = Search & { is_hot: Flag; is_new: Flag; mine?: 'followed' | 'own' }
export type Rows<Row> = { rows: Row[]; total: number }
/** On an edition (1) or a role (2): 1 sets it, 2 takes it back. */
type Opinion = { id: number; type: 1 | 2; contro_type: 1 | 2 }

/** The book of editions and roles, the room's script, and the player's safety and service. */
export const myCommon = {
  // Editions
  get_offical_borad_list: im<Search, Rows<Edition>>('GET api/v1/dravelgame/getOfficalEditionList'),
  get_customer_edition_list: im<Page, Rows<Edition>>('GET api/v1/dravelgame/getCustomerEditionList'),
  get_creativity_edition_list: im<Workshop, Rows<Edition & Shared>>('GET api/v1/dravelgame/getCreativityEditionList'),
  get_follow_edition_list: im<Page, Rows<Edition>>('GET api/v1/dravelgame/getFollowEditionList'),
  get_commonly_edition_list: im<Page, Rows<Edition>>('GET api/v1/dravelgame/getCommonlyEditionList'),
  getEditionList: im<{ type: number }, Edition[]>('GET api/v1/dravelgame/getEditionList'),
  /** A list of one. A room keeps the `version` it began with; without one it is the newest. */
  get_edition_by_id: im<{ edition_id: number; version?: number }, Edition[]>('GET api/v1/dravelgame/getEditionById'),
  addEdition: im<EditionDraft>('POST api/v1/dravelgame/addEdition'),
  /** Changes an edition. */
  borad_edition: im<EditionDraft & { id: number }>('POST api/v1/dravelgame/updateEdition'),
  /** Deletes an edition. */
  borad_edit: im<{ id: number }>('POST api/v1/dravelgame/deleteEdition'),
  /** Reads an edition from JSON text; the socket tells how far it is. */
  uploadEditionJson: im<{ edition_json: string }>('POST api/v1/dravelgame/uploadEditionJson'),

  // Roles
  getRoleList: im<{ edition_id: number; type?: number; version?: number }, Role[]>('GET api/v1/dravelgame/getRoleList'),
  get_test_role_list: im<{ edition_id?: number; type?: number }, Role[]>('GET api/v1/dravelgame/getTestRoleList'),
  get_offical_role_list: im<Search, Rows<Role>>('GET api/v1/dravelgame/getOfficalRoleList'),
  get_offical_role_detail: im<{ id: number }, RoleDetail>('GET api/v1/dravelgame/getOfficalRoleDetail'),
  get_creativity_role_list: im<Workshop, Rows<Role & Shared>>('GET api/v1/dravelgame/getCreativityRoleList'),
  get_fabled_role_list: im<None, Role[]>('GET api/v1/dravelgame/getFabledRoleList'),
  addRole: im<RoleDraft, { id: number }>('POST api/v1/dravelgame/addRole'),
  delete_role: im<{ id: number }>('POST api/v1/dravelgame/deleteRole'),

  // The workshop and the encyclopedia
  /** Of official editions (1) and roles (2), of the workshop's editions (3) and roles (4). */
  get_hot_key_words: im<{ type: 1 | 2 | 3 | 4 }, { search_keywords: string }[]>('GET api/v1/dravelgame/getHotKeywords'),
  /** How to play (1), and what the words mean (2). */
  get_playing_method: im<{ type: 1 | 2 }, { title: string; content: string }[]>('GET api/v1/dravelgame/getPlayingMethod'),
  update_follow_creativity: im<Opinion>('POST api/v1/dravelgame/updateFollowCreativity'),
  update_fav_creativity: im<Opinion>('POST api/v1/dravelgame/updateFavCreativity'),

  // The room's script
  setedition: main<{ zId: number; edition_id: number }>('GET z/Setedition'),
  /** `roleConfig` is the JSON text of the role ids; `drunkardShowRoleId` what the drunk believes to be, or -1. */
  changedravelrealroomrole: main<{ zId: number; roleConfig: string; drunkardShowRoleId: number }>('GET z/Changedravelrealroomrole'),
  /** Of an edition, by `type`. */
  getRoleinfo: main<{ type: number }, RoleTable>('GET g/getroleinfo'),
  /** Every file that the app keeps, by category. */
  getSysFile: main<None, { data: Record<string, string[]> }>('GET sys/file'),

  // Safety and service
  /** The chosen options, joined by commas. */
  getCreditanswer: main<{ answer: string }>('GET /sync/Creditanswer'),
  getCreditscorelist: main<{ page: number; pageNum: number }, { creditScore: number; dataList: CreditChange[] }>('GET /fl/Creditscorelist'),
  getSuggestList: main<None, { newList: Suggestion[]; hotList: Suggestion[] }>('GET anti/suggestlist'),
  likeSuggest: main<{ id: number; type: 1 | 2 }>('GET anti/Likesuggest'),
  submitSuggest: main<Written & { suggest_option: number; user_sub_date: string }>('GET anti/suggest'),
  getReport: main<Written & { yUId: number; gId?: number; option: number }>('GET anti/report'),
  getCustomservice: main<None, { serviceData: Record<string, Question> }>('GET sys/Customservice'),
}

export interface EditionDraft {
  name: string
  image: string
  /** Role ids joined by commas; so are the orders of waking. */
  role_string: string
  story: string
  first_night_action_order: string
  other_night_action_order: string
  min_player: number
  max_player: number
}

export interface Edition extends EditionDraft {
  id: number
  /** Grows with each change. */
  version?: number
  name_eng: string
  desc: string
  /** 1 official, 2 made by a player. */
  edition_type: 1 | 2
  difficulty: 1 | 2 | 3 | 4
  suggest_min_player: number
  suggest_max_player: number
  /** The author's public number. */
  user_id: number
}

/** What the workshop adds to an edition or a role. */
export interface Shared {
  is_new: Flag
  is_hot: Flag
  is_follow: Flag
  is_like: Flag
  like_num: number
  bind_user_info?: { photo: string; nickname: string }
}

/** Groups: 1 townsfolk, 2 outsiders, 3 minions, 4 demons, 5 travellers, 6 fabled. */
export type RoleGroup = 1 | 2 | 3 | 4 | 5 | 6

export interface Role {
  id: number
  name: string
  group: RoleGroup
  image: string
  image_small: string
  ability_s: string
  ability_l: string
  /** When the role wakes; "0" for never. */
  first_night_seq: string
  other_night_seq: string
  /** 1 official, 2 made by a player. */
  role_type: number
  is_app_upload: Flag
}

export interface RoleDraft {
  name: string
  group: RoleGroup
  image: string
  ability_s: string
  how_to_run: string
  flavour_text: string
  first_night_seq: string | number
  other_night_seq: string | number
  st_first_night: string
  st_other_night: string
  special_tag: string
  is_open: Flag
  tag: string
  all_tag: string
}

export interface RoleDetail {
  name: string
  group: RoleGroup
  image: string
  flavour_text: string
  ability_l: string
  how_to_run: string
  /** Names of `related` roles stand in double square brackets. */
  example: { text: string; related: { id: number; name: string; group: RoleGroup }[] }[]
  relation_edition: { id: number; name: string; image: string }[]
  related_status: { name: string; image_small: string; image: string }[]
}

export interface RoleTable {
  tableConfig: {
    winText: string
    campConfigText: string
    gameProcess: string
    /** Matched by position. */
    qaData: { question: string[]; answer: string[] }
  }
  tableRoleConfig: {
    roleId: number
    roleTypeId: RoleGroup
    name: string
    skill: string
    bgUrl: string
    uniqueId: string
    actionOrder1: string
    actionOrder2: string
  }[]
}

/** What a role of the quick room can do, when, to whom, and how it looks and sounds. */
export interface Skill {
  oldRoleId: number
  skillStatusList: string[]
  /** 1 asks the service for a text, 2 picks seats. */
  skillType: 1 | 2
  skillSelectNum: number
  openType: number
  skillCondition: number
  skillTarget: number
  skillTarget2: number
  skillTarget3: number
  avatarBoxBg: string
  skillSelectImage: string
  skillSelectOkImage: string
  skillSelectNoImage: string
  tbnName: string
  words1: string
  words2: string
  words3: string
  words4: string
  words5: string
  skillTextTimes: number
  gameTips: string
  /** The actions that use the skill and that tell a pick beforehand. */
  apiRoute: string
  preApiRoute: string
  skillPreAudio: string
  skillOkAudio: string
  roleStartAudio: string
  roleEndAudio: string
  roleEndFailAudio: string
}

interface CreditChange {
  id: number
  /** "1" points won, else lost. */
  add_type: string
  point: number
  type: number
  created_at: string
}

export interface Suggestion {
  id: number
  content: string
  is_like: Flag
  like_nums: number
}

/** What players write to us; `file_json` is the JSON text of the pictures' addresses. */
export interface Written {
  content: string
  file_json: string
  contact: string
}

/** Leads to an answer or to further questions. */
export interface Question {
  answer?: string
  subList?: Record<string, Question>
}
