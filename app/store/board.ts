import { defineStore } from 'pinia'
import * as API from '@/api'
import { camps } from '@/room/dravel/camps'
import type { Edition, Role } from '../../protocol/endpoints/myCommon'
import { code } from '../../protocol/replies'

/** The four groups of roles in the order in which every list shows them. */
const groups = ([1, 2, 3, 4] as const).map((id) => ({ id, name: camps[id].name, headerColor: camps[id].colour, bgColor: camps[id].wash }))
/** Travellers (5) and fabled roles (6) are no part of an edition's lists. */
const isDealt = ({ group }: Role) => group <= 4

const state = () => ({
  /** The edition whose roles and record are here. */
  current_board_id: 0,
  board_role_list: [] as Role[],
  board_info: undefined as Edition | undefined,
  /** House rules that the storyteller may invite. */
  fabled_role_list: [] as Role[],
})
/** The edition that is being loaded; a later one takes its place. */
let wanted = 0

/** The book of editions and roles, open at the edition that the room plays. */
export const useBoard = defineStore('board', {
  state,

  getters: {
    group_config: () => groups,
    /** The edition's roles by group; groups without roles are left out. */
    roles_by_group: ({ board_role_list }) =>
      groups.map((group) => ({ ...group, roles: board_role_list.filter((role) => Number(role.group) === group.id) })).filter(({ roles }) => roles.length),
  },

  actions: {
    set_fabled_role_list(roles: Role[]) {
      this.fabled_role_list = roles
    },

    /** Opens the book at an edition. It counts as open once both parts are here, so a failure is tried again with the next status. */
    async set_current_board_id(id: number | string) {
      const edition_id = Number(id)
      if (edition_id === this.current_board_id || edition_id === wanted) return
      wanted = edition_id
      const [roles, edition] = await Promise.all([
        API.myCommon.getRoleList({ edition_id, type: 1 }).catch(() => undefined),
        API.myCommon.get_edition_by_id({ edition_id }).catch(() => undefined),
      ])
      if (wanted !== edition_id) return
      wanted = 0
      if (roles?.code !== code.ok || edition?.code !== code.ok || !Array.isArray(roles.data) || !Array.isArray(edition.data)) return
      this.current_board_id = edition_id
      this.board_role_list = roles.data.filter(isDealt)
      this.board_info = edition.data[0]
    },
  },
})
