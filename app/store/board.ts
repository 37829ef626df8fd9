import { defineStore } from 'pinia'
import * as API from '@/api'
import { dataOf, isDone } from '@/api/granted'
import { dealtGroups } from '@/components/catalogue/counts'
import { headingOf } from '@/rooms/town/camps'
import type { Edition, Role, RoleGroup, RoleTable } from '../../protocol/endpoints/myCommon'
import { modifiers } from '../../protocol/games/drovask'
import { code } from '../../protocol/replies'

/** The four groups of roles in the order in which every list shows them. */
const groups = dealtGroups.map(headingOf)

/** Travellers and fabled roles are no part of an edition's lists. */
const isDealt = (group: RoleGroup) => Number(group) <= 4
export const dealt = (roles: Role[]) => roles.filter(({ group }) => isDealt(group))

/** Roles by group, in order; groups without roles are left out. */
export const grouped = <R extends Pick<Role, 'group'>>(roles: readonly R[]) =>
  groups
    .map((group) => ({ ...group, roles: roles.filter((role) => Number(role.group) === group.id) }))
    .filter(({ roles: own }) => own.length)

/** A set of roles in the form of an edition, to stand among them. */
const setOf = (id: number, name: string, image: string, role_string = ''): Edition => ({
  id,
  name,
  name_eng: '',
  edition_type: 2,
  image,
  role_string,
  difficulty: 2,
  min_player: 0,
  max_player: 0,
  suggest_min_player: 0,
  suggest_max_player: 0,
  desc: '',
  story: '',
  first_night_action_order: '',
  other_night_action_order: '',
  user_id: 0,
})
/** The roles on trial. The service knows them only as a list. */
export const TRIALS = 10_000
export const trials = setOf(TRIALS, '试验性角色', '/static/art/cauldron.svg', '13341,13369,13370,13478')
/** The roles that the player made. */
const OWN_ROLES = 10_001
export const ownRoles = setOf(OWN_ROLES, '自制角色', '/static/art/quill.svg')
/** No room can play with a mere set of roles. */
export const isPlayable = ({ id }: Pick<Edition, 'id'>) => ![TRIALS, OWN_ROLES].includes(Number(id))

interface Wanted {
  edition_id: number | string
  type?: number
  /** As it was when a room began with it. */
  version?: number
  /** Without it the answer goes to the asker alone. */
  if_change?: boolean
}

const state = () => ({
  /** The edition of the room, and its roles and record once they are here. */
  current_board_id: 0,
  board_role_list: [] as Role[],
  board_info: undefined as Edition | undefined,
  /** Every edition that can be read about. */
  edition_data: [] as Edition[],
  /** Fabled roles that the storyteller may invite. */
  fabled_role_list: [] as Role[],
  /** What the guide says about one edition. */
  board_strategy: {} as Partial<RoleTable>,
})

/** The edition on its way, the last one that arrived whole, and the one whose guide was asked for last. */
let loading = ''
let loaded = ''
let guide = 0

/** The book of editions and roles, open at the edition that the room plays. */
export const useBoard = defineStore('board', {
  state,

  getters: {
    group_config: () => groups,
    board_edition_data: ({ edition_data }) => edition_data,
    roles_by_group: ({ board_role_list }) => grouped(board_role_list),
    add_reduction_configuration: () => modifiers,
  },

  actions: {
    set_fabled_role_list(roles: Role[]) {
      this.fabled_role_list = roles
    },
    set_edition_data(editions: Edition[]) {
      this.edition_data = editions
    },
    set_board_role_list(roles: Role[]) {
      this.board_role_list = dealt(roles)
    },

    async fetch_edition_list({ type = 1, if_change = true }: Omit<Partial<Wanted>, 'edition_id'> = {}) {
      const reply = await API.myCommon.getEditionList({ type })
      const editions = dataOf(reply)
      if (editions && if_change) this.set_edition_data([trials, ...editions])
      return reply.data
    },
    async fetch_role_list({ edition_id, type = 1, version, if_change = true }: Wanted) {
      const id = Number(edition_id)
      const reply = await (id === TRIALS ? API.myCommon.get_test_role_list() : API.myCommon.getRoleList({ edition_id: id, type, version }))
      const roles = dataOf(reply)
      if (roles && if_change) this.set_board_role_list(roles)
      return reply
    },
    async get_edition_by_id({ edition_id, version, if_change = true }: Wanted) {
      const id = Number(edition_id)
      const reply =
        id === TRIALS
          ? { code: code.ok, message: 'success', data: [trials] }
          : await API.myCommon.get_edition_by_id({ edition_id: id, version })
      const found = dataOf(reply)
      if (found && if_change) this.board_info = found[0]
      return reply
    },

    /** An edition and its roles, for the asker alone. Nothing of either when the network is away. */
    async readEdition(edition_id: number | string, version?: number) {
      const wanted = { edition_id, version, if_change: false }
      const asked = [this.get_edition_by_id(wanted).then(dataOf), this.fetch_role_list(wanted).then(dataOf)] as const
      const [editions, roles] = await Promise.all(asked).catch(() => [])
      return { editions, roles }
    },

    /** Opens the book at the room's edition. Told with every status, it loads once, and again only if that failed; then it answers false. */
    async set_current_board_id(id: number | string, version?: number): Promise<boolean> {
      const edition_id = Number(id)
      const copy = `${edition_id}/${version ?? 0}`
      if (edition_id === this.current_board_id && [loading, loaded].includes(copy)) return true
      this.current_board_id = edition_id
      loading = copy
      const { editions, roles } = await this.readEdition(edition_id, version)
      // Meanwhile the room has turned to another one.
      if (loading !== copy) return true
      loading = ''
      if (!roles || !editions) return false
      loaded = copy
      this.set_board_role_list(roles)
      this.board_info = editions[0]
      return true
    },

    /** Makes it the room's edition. The room's next status brings it here. */
    change_edition: ({ edition_id, roomId }: { edition_id: number; roomId: number }) =>
      API.myCommon.setedition({ edition_id, zId: roomId }),

    /** Reads the guide to an edition. Until it is here there is none, unless it is the same one again. */
    async set_board_strategy(id: number | string) {
      const type = Number(id)
      if (type !== guide) this.board_strategy = {}
      guide = type
      const { error, ...table } = await API.myCommon.getRoleinfo({ type })
      if (!isDone({ error }) || type !== guide) return
      this.board_strategy = { ...table, tableRoleConfig: table.tableRoleConfig?.filter(({ roleTypeId }) => isDealt(roleTypeId)) }
    },
  },
})
