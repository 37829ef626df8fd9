import { readFileSync } from 'node:fs'
import { user } from '../../protocol/endpoints/user'
import { serveAll } from '../api'
import { staticVersion } from './files'

const env = process.env
const own = JSON.parse(readFileSync(new URL('../../package.json', import.meta.url), 'utf8')) as { version: string }

/** The newest app: the one that stands here, unless a release says otherwise. */
const newest = env.APP_VERSION ?? own.version
const notes = ['语音房间更稳定，掉线后自动回到座位', '打开更快，弱网也能玩']

serveAll(user.getVersion, () => ({
  androidVersion: newest,
  iOSVersion: newest,
  androidLink: env.ANDROID_LINK ?? '',
  iOSLink: env.IOS_LINK ?? '',
  AndroidWgtLink: env.PACKAGE_LINK ?? '/',
  iOSWgtLink: env.PACKAGE_LINK ?? '/',
  upgradeNotice: notes,
  staticVersion,
  androidExamineStatus: 0 as const,
  iOSExamineStatus: 0 as const,
}))
