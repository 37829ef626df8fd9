import { defineStore } from 'pinia'
import { storage } from '@/platform/storage'

/** What this phone keeps for the game that is played. */
export interface LocalGame {
  game_id: number
  /** Free comments left. */
  bullet_screen_free_chances: number
  agora_local_music_playback_volume: number
  agora_remote_user_volume: number
}

export interface Tag {
  id: number
  name: string
  image: string
}

/** What this phone notes about another player. */
export interface UserNotes {
  mark_tags_map?: Tag[]
  mark_role?: string
}

const GAME = 'local_game_info'
const USERS = 'local_user_list_game_info'

const fresh = (game_id = 0): LocalGame => ({
  game_id,
  bullet_screen_free_chances: 10,
  agora_local_music_playback_volume: 100,
  agora_remote_user_volume: 100,
})

/** Small records on this phone that outlive a restart: the present game's, and notes about players by public number. */
export const useGameSettings = defineStore('myGame', {
  state: () => ({
    local_game_info: storage.get<LocalGame>(GAME) ?? fresh(),
    local_user_list_game_info: storage.get<Record<number, UserNotes>>(USERS) ?? {},
  }),

  getters: {
    agora_local_music_playback_volume: (state) => state.local_game_info.agora_local_music_playback_volume,
    agora_remote_user_volume: (state) => state.local_game_info.agora_remote_user_volume,
    get_user_mark_tags_map: (state) => (userId: number) => state.local_user_list_game_info[userId]?.mark_tags_map ?? [],
  },

  actions: {
    set_local_game_info<Key extends keyof LocalGame>({ is_key, is_any }: { is_key: Key; is_any: LocalGame[Key] }) {
      this.local_game_info[is_key] = is_any
      storage.set(GAME, this.local_game_info)
    },
    /** Begins the record of a game. Who comes back to the same game finds what was left. */
    init_local_game_info(game_id: number) {
      if (game_id === this.local_game_info.game_id) return
      this.local_game_info = fresh(game_id)
      storage.set(GAME, this.local_game_info)
    },

    /** Keeps what is noted about a player; without notes the player is forgotten. */
    keepNotes(userId: number, notes?: UserNotes) {
      const { [userId]: _before, ...others } = this.local_user_list_game_info
      this.local_user_list_game_info = notes ? { ...others, [userId]: notes } : others
      storage.set(USERS, this.local_user_list_game_info)
    },
    set_user_mark_tags_map({ userId, mark_tags_map }: { userId: number; mark_tags_map: Tag[] }) {
      this.keepNotes(userId, { ...this.local_user_list_game_info[userId], mark_tags_map })
    },
    /** A tag joins the others; a role takes the place of the one before. */
    add_user_data({ userId, ...note }: { userId: number } & ({ key: 'mark_tags_map'; value: Tag } | { key: 'mark_role'; value: string })) {
      const notes = this.local_user_list_game_info[userId]
      const value = note.key === 'mark_tags_map' ? [...(notes?.mark_tags_map ?? []), note.value] : note.value
      this.keepNotes(userId, { ...notes, [note.key]: value })
    },
    /** Takes one tag away, or all that the key holds. */
    remove_user_data({ userId, key, index }: { userId: number; key: keyof UserNotes; index?: number }) {
      const notes = this.local_user_list_game_info[userId]
      if (!notes) return
      const { [key]: value, ...others } = notes
      const left = index !== undefined && Array.isArray(value) ? { [key]: value.toSpliced(index, 1) } : {}
      this.keepNotes(userId, { ...others, ...left })
    },
    clear_user_game_info(userId: number) {
      this.keepNotes(userId)
    },
    clear_local_user_list_game_info() {
      this.local_user_list_game_info = {}
      storage.set(USERS, {})
    },
  },
})
