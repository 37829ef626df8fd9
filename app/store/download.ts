import { defineStore } from 'pinia'
import { storage } from '@/platform/storage'

/** A new version of the app on its way. */
export const useDownload = defineStore('download', {
  state: () => ({
    /** The dialog that asks to restart or install shows. */
    isRestart: false,
    isMajorUpdate: false,
    jumpUrl: '',
    downloadedApkPath: '',
    /** The version of the files that the phone keeps, and whether it has all of them. */
    staticVersion: storage.get<string>('staticVersion') ?? '',
    hasAllFiles: storage.get('hasAllFiles') === true,
  }),

  actions: {
    /** Asks the player to take the new version, now or later. */
    setIsRestart(shown: boolean) {
      this.isRestart = shown
    },
    setUpdate(update: { isMajorUpdate: boolean; jumpUrl: string; downloadedApkPath?: string }) {
      Object.assign(this, update)
    },
    setStaticVersion(version: string) {
      this.staticVersion = version
      storage.set('staticVersion', version)
      this.setHasAllFiles(false)
    },
    setHasAllFiles(all: boolean) {
      this.hasAllFiles = all
      storage.set('hasAllFiles', all)
    },
  },
})
