import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { game } from '../../protocol/endpoints/game'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { serveAll } from '../api'

/** The pictures, sounds and animations that the app fetches: one folder for each kind, at the address of its name. */
export const filesFolder = fileURLToPath(new URL('../files', import.meta.url))

const filesIn = (folder: string) =>
  readdirSync(join(filesFolder, folder))
    .filter((name) => !name.startsWith('.'))
    .sort()

/** What every phone keeps, in the order of need. The other folders are fetched when they are seen. */
const kept = ['gameDvnAi', 'goods', 'gift', 'medal', 'common', 'gameMusic', 'gamecMusic', 'gamehMusic', 'svga']

const list: Record<string, string[]> = {}
const contents = createHash('sha1')
for (const folder of kept) {
  list[folder] = filesIn(folder).map((name) => `/${folder}/${name}`)
  for (const name of filesIn(folder)) contents.update(name).update(readFileSync(join(filesFolder, folder, name)))
}

/** The version of the files that phones keep: it changes whenever one of them does. */
export const staticVersion = contents.digest('hex').slice(0, 12)

serveAll(myCommon.getSysFile, () => ({ data: list }))

serveAll(game.getDownloadData, () => ({
  resourcesList: Object.values(list)
    .flat()
    .map((address) => ({ resources_addr: address, resources_index: address })),
  staticVersion,
}))
