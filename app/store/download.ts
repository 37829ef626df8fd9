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
    staticVersion: storage.get<string>('staticVersion') ?? '',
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
    },
  },
})
