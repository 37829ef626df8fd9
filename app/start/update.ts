import * as API from '@/api'
import { isDone } from '@/api/granted'
import { alert } from '@/components/kit/dialogs'
import { Refused, shell } from '@/platform/app'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { useDialogue } from '@/store/dialogue'
import { useDownload } from '@/store/download'
import { useGame } from '@/store/game'
import { useMyCommon } from '@/store/myCommon'
import type { VersionReply } from '../../protocol/endpoints/user'
import { compareVersion } from './versions'

/** A version whose package was refused is not fetched again at every start. */
const REFUSED = 'refusedVersion'

const forThisPhone = (reply: Partial<VersionReply>) =>
  device.os() === 'iOS'
    ? { version: reply.iOSVersion, app: reply.iOSLink, pages: reply.iOSWgtLink, examine: reply.iOSExamineStatus }
    : { version: reply.androidVersion, app: reply.androidLink, pages: reply.AndroidWgtLink, examine: reply.androidExamineStatus }

async function takePages(address: string, version: string): Promise<boolean> {
  if (storage.get(REFUSED) === version) return false
  try {
    const taken = await shell.install(address)
    if (!taken) storage.set(REFUSED, version)
    return taken
  } catch (error) {
    if (error instanceof Refused) storage.set(REFUSED, version)
    await alert({ text: error instanceof Refused ? `安装失败[${error.code}]：将继续使用当前版本` : '下载失败！' })
    return false
  }
}

async function takeApp(address: string): Promise<boolean> {
  try {
    useDownload().setUpdate({ isMajorUpdate: true, jumpUrl: address, downloadedApkPath: await shell.installer!.fetch(address) })
    return true
  } catch {
    await alert({ text: '下载安装包失败！' })
    return false
  }
}

/** Asks for the newest version and readies it. Answers whether the player is now asked to restart. */
export async function checkForUpdate(): Promise<boolean> {
  const dialogue = useDialogue()
  if (dialogue.updateLock || useGame().inGame) return false
  dialogue.setUpdateLock(true)
  try {
    const reply = await API.user.getVersion()
    const newest = forThisPhone(reply)
    useMyCommon().SET_EXAMINE_STATUS(newest.examine ?? 0)
    dialogue.setUpgradeNotice(reply.upgradeNotice ?? [])
    const step = isDone(reply) && newest.version ? compareVersion(shell.version, newest.version) : undefined
    if (!step) return false
    const taken = await (step === 'major' && shell.installer ? takeApp(newest.app ?? '') : takePages(newest.pages ?? '', newest.version!))
    useDownload().setIsRestart(taken)
    return taken
  } catch {
    // Without an answer the app goes on as it is.
    return false
  } finally {
    dialogue.setUpdateLock(false)
  }
}

/** The player takes the new version. */
export async function restart() {
  const download = useDownload()
  if (!download.isMajorUpdate) {
    download.setIsRestart(false)
    return shell.restart()
  }
  // Whoever backs out of the installer finds the question again.
  await shell.installer?.open(download.downloadedApkPath).catch(() => alert({ text: '安装失败！' }))
}
