/*
 * Checks that the game record and the notes about players survive a restart, which is played by a
 * new Pinia over the same storage. The store is fetched anew after a restart, because its state
 * reads storage once, at creation.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { useGameSettings } from './gameSettings'

const restart = () => setActivePinia(createPinia())
beforeEach(() => {
  storage.clear()
  restart()
})

it('keeps free comments and volumes for one game, also over a restart', () => {
  useGameSettings().init_local_game_info(70)
  useGameSettings().set_local_game_info({ is_key: 'bullet_screen_free_chances', is_any: 4 })
  useGameSettings().set_local_game_info({ is_key: 'agora_remote_user_volume', is_any: 30 })
  restart()
  useGameSettings().init_local_game_info(70)
  expect(useGameSettings().local_game_info).toMatchObject({ bullet_screen_free_chances: 4, agora_remote_user_volume: 30 })
  // Another id replaces the record by a fresh one, so 4 and 30 fall back to 10 and 100.
  useGameSettings().init_local_game_info(71)
  expect(useGameSettings().local_game_info).toMatchObject({ game_id: 71, bullet_screen_free_chances: 10, agora_remote_user_volume: 100 })
})

it('notes tags and a role about players, and begins anew with notes that can not be read', () => {
  const [imp, monk] = ['小恶魔', '僧侣'].map((name, id) => ({ id, name, image: '' }))
  const store = useGameSettings()
  for (const value of [imp!, monk!]) store.add_user_data({ userId: 10001, key: 'mark_tags_map', value })
  store.add_user_data({ userId: 10001, key: 'mark_role', value: '17' })
  store.remove_user_data({ userId: 10001, key: 'mark_tags_map', index: 0 })
  // mark_role holds a text and no list, so the index is disregarded and the whole key goes.
  store.remove_user_data({ userId: 10001, key: 'mark_role', index: 0 })
  restart()
  expect(useGameSettings().local_user_list_game_info).toEqual({ 10001: { mark_tags_map: [monk] } })

  // This text is not valid JSON; the store must still start, with no notes.
  localStorage.setItem('local_user_list_game_info', '{oops')
  restart()
  expect(useGameSettings().get_user_mark_tags_map(10001)).toEqual([])
})
