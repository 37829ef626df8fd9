import { fileURLToPath } from 'node:url'
import { mergeConfig } from 'vite'
import app from '../../vite.config.ts'

const room = fileURLToPath(new URL('./Room.vue', import.meta.url))

/** Builds the app with the toy game in place of the liar's cards. No other build has it. */
export default mergeConfig(app, {
  plugins: [{ name: 'toy', enforce: 'pre', resolveId: (id: string) => (id.endsWith('/game_liar/index.vue') ? room : undefined) }],
})
