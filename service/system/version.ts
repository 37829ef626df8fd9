/*
 * Tells the app its newest version, where to get it and which files are current, from settings and
 * `package.json` read once at loading.
 */
import { readFileSync } from 'node:fs'
import { user } from '../../protocol/endpoints/user'
import { serveAll } from '../api'
import { settings } from '../settings'
import { staticVersion } from './files'

const { release } = settings
const own = JSON.parse(readFileSync(new URL('../../package.json', import.meta.url), 'utf8')) as { version: string }

/**
 * An empty release version falls back to the package's own, and both platforms get the same.
 */
const newest = release.version || own.version
const notes = ['语音房间更稳定，掉线后自动回到座位', '打开更快，弱网也能玩']

serveAll(user.getVersion, () => ({
  androidVersion: newest,
  iOSVersion: newest,
  androidLink: release.android || '',
  iOSLink: release.ios || '',
  AndroidWgtLink: release.package || '/',
  iOSWgtLink: release.package || '/',
  upgradeNotice: notes,
  staticVersion,
  androidExamineStatus: 0 as const,
  iOSExamineStatus: 0 as const,
}))
