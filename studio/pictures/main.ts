/** Draws every picture of the app anew: `npm run pictures`. The same code always gives the same files. */
import { mkdir, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { art, artNames } from './art'
import { backgrounds } from './backgrounds'
import { bannerFiles } from './banners'
import { cards } from './cards'
import { emblems } from './emblems'
import { entranceFiles } from './entrances'
import { familyLogos } from './families'
import { frameFiles } from './frames'
import { giftFiles } from './gifts'
import { icons } from './icon'
import { levels } from './levels'
import { medalFiles } from './medals'
import { playingCards } from './playingCards'
import { portraits } from './portraits'
import { movies } from './svga/movies'
import { thumbFiles } from './thumbs'
import { wheelFiles } from './wheels'

/**
 * Keys are paths relative to the target folder and may hold a subfolder, as in nan/1.jpg.
 */
type Files = Record<string, string | Buffer>

/**
 * Two folders up from this module, so the result does not depend on where the command is started.
 */
const root = fileURLToPath(new URL('../..', import.meta.url))

/** What stands in these folders comes from here alone. */
const folders: Record<string, () => Files | Promise<Files>> = {
  'app/public/static/art': art,
  'app/public/static/family': familyLogos,
  'app/public/static/liar': playingCards,
  'app/public/static/static1/AIHead': portraits,
  'service/files/banner': bannerFiles,
  'service/files/card': cards,
  'service/files/emblem': emblems,
  'service/files/event': wheelFiles,
  'service/files/gift': giftFiles,
  'service/files/goods': () => ({ ...frameFiles(), ...backgrounds(), ...entranceFiles(), ...thumbFiles() }),
  'service/files/level': levels,
  'service/files/medal': medalFiles,
  'service/files/svga': movies,
}

const write = async (folder: string, files: Files) => {
  for (const [name, content] of Object.entries(files)) {
    const path = join(root, folder, name)
    // Made for each file, because a name can bring its own subfolder; recursive also accepts a
    // folder that already exists.
    await mkdir(dirname(path), { recursive: true })
    await writeFile(path, content)
  }
}

for (const [folder, draw] of Object.entries(folders)) {
  // Drawing comes before deleting: if it throws, the old folder is still there.
  const files = await draw()
  // Emptying the folder removes pictures whose entry was renamed or dropped. With force a folder
  // that does not exist yet is no error.
  await rm(join(root, folder), { recursive: true, force: true })
  await write(folder, files)
  const size = Object.values(files).reduce((sum, content) => sum + content.length, 0)
  console.log(`${folder}: ${Object.keys(files).length} files, ${Math.round(size / 1024)} kB`)
}
// These two targets are not emptied first. Clearing app/public would also delete the static
// folders that the loop has just filled.
await write('app/public', await icons())
await write('app/components/art', artNames())
