import type { Component } from 'vue'
import type { RoomRoute } from '../protocol/rooms'
import './styles/pages.css'

type Files = Record<string, () => Promise<{ default: Component }>>

/** The page of each kind of room. */
const rooms: Record<RoomRoute, Files[string]> = {
  game_krv: () => import('./pages/game/game_krv/index.vue'),
  game_krv_lan: () => import('./pages/game/game_krv_lan/index.vue'),
  game_krv_text: () => import('./pages/game/game_krv_text/index.vue'),
  game_krv_offline: () => import('./pages/game/game_krv_offline/index.vue'),
  game_dvn: () => import('./pages/game/game_dvn/index.vue'),
  game_dvn_ai: () => import('./pages/game/game_dvn_ai/index.vue'),
  game_liar: () => import('./pages/game/game_liar/index.vue'),
  game_leisure: () => import('./pages/game/game_leisure/index.vue'),
}

/** A page's file stands where its path says. Files in capitals are parts of a page, not pages. */
export const files: Files = {
  ...import.meta.glob<{ default: Component }>(['./pages/**/[a-z]*.vue', './pages/affair/*/Strategy.vue', '!./pages/game/*/index.vue']),
  ...Object.fromEntries(Object.entries(rooms).map(([route, file]) => [`./pages/game/${route}/index.vue`, file])),
}
