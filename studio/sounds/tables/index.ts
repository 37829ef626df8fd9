import { join } from 'node:path'
import type { Cues } from '../cue.ts'
import { common } from './common.ts'
import { gameMusic } from './korvane.ts'
import { gamehMusic } from './liar.ts'
import { shipped } from './shipped.ts'
import { gamecMusic } from './storyteller.ts'
import { gameDvnAi, tutorial } from './tutorials.ts'

/** Every sound of the app: folder, file, and what it says or how it is made. */
export const folders: Record<string, Cues> = { common, gamecMusic, gameMusic, gamehMusic, gameDvnAi, shipped, tutorial }

const root = join(import.meta.dirname, '../../..')
const within: Record<string, string> = {
  shipped: 'app/public/static/static1/audio',
  tutorial: 'app/public/static/my_game/game_krv/tutorial',
}

/** Where a folder lies: most are fetched by the app from the service, two come with it. */
export const place = (folder: string) => join(root, within[folder] ?? `service/files/${folder}`)
