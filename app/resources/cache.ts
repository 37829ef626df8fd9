import { config } from '@/config'
import { files, type Resource } from '@/platform/files'

/** Kinds of files that the app keeps, in the order of need. Each has a folder of its own. */
export const categories = ['gameDvnAi', 'goods', 'gift', 'medal', 'common', 'gameMusic', 'gamecMusic', 'gamehMusic', 'svga'] as const
/** What no list names, fetched when it is first seen, lies in `custom`. Avatar frames are goods. */
export type Category = (typeof categories)[number] | 'custom' | 'avatarFrame'

const folderOf = (category: Category) => (category === 'avatarFrame' ? 'goods' : category)
const nameOf = (url: string) => url.slice(url.lastIndexOf('/') + 1)

/** A file of the CDN and its place: within a folder, its name is all that counts. */
export const resource = (category: Category, url: string): Resource => ({
  url: new URL(url, config.musicUrl).href,
  path: `_doc/${folderOf(category)}/${nameOf(url)}`,
})

/** The source of a kept file that is known by its place alone, such as "_doc/common/clickSound.mp3". What ships with the app is there already. */
export const localFile = (path: string) =>
  path.startsWith('_doc/') ? files.address({ path, url: config.musicUrl + path.slice('_doc'.length) }) : path

/** The own copy of a picture or animation of the CDN. Pictures that ship with the app stay as they are. */
export const plusLocalURL = <T extends string | undefined>(category: Category, url: T) =>
  url && /^https?:\/\//.test(url) ? files.address(resource(category, url)) : url

/** The object store answers with a lighter form of the picture. */
export const formatWebp = (url: string | undefined) => url && `${url}${url.includes('?') ? '&' : '?'}imageMogr2/format/webp`

export const checkFileExists = (category: Category, name: string) => files.exists(resource(category, `/${folderOf(category)}/${name}`))

const underWay = new Map<string, Promise<void>>()

/** Fetches a file once, however many ask for it. */
export function fetchOnce(file: Resource): Promise<void> {
  const running = underWay.get(file.path) ?? files.download(file).finally(() => underWay.delete(file.path))
  underWay.set(file.path, running)
  return running
}

/** The own copy of any picture, fetched if need be; its own address when that fails. What the address asks for is no part of the name. */
export async function plusLocalDownload(url: string): Promise<string> {
  const file = { ...resource('custom', url), path: resource('custom', url.replace(/\?.*$/, '')).path }
  try {
    if (!(await files.exists(file))) await fetchOnce(file)
    return files.address(file)
  } catch {
    return url
  }
}
