import { defineStore } from 'pinia'
import { sound } from '@/platform/sound'
import { localFile } from '@/resources/cache'
import { accompany } from '@/rooms/session/companions'
import { newRoomSettings, roomSettings } from '@/rooms/session/kept'

/** Ends with the last of the cues that play now. */
let cues: Promise<unknown> = Promise.resolve()
/** Changes with every list of cues, which ends the one before. */
let list = 0
/** Between two sounds that begin by the clock. */
const BREATH = 150

/** What is heard in a room beside its voices, on this phone alone. Sounds are named by their files, such as "_doc/common/clickSound.mp3". */
export const useSounds = defineStore('sounds', {
  state: () => ({
    volume: newRoomSettings.soundEffectVolume,
    /** The cue whose time it is, by its file: a muted phone can show what others say. */
    cue: '',
  }),

  actions: {
    setVolume(volume: number) {
      this.volume = volume
      sound.setMusicVolume(volume)
    },
    /** One after the other; what played before stops. With `due` the first begins at that time of the service's clock. */
    playInTurn(files: readonly string[], due?: number) {
      const played = this.playEach(files, due)
      cues = played
      return played
    },
    /** Waits until all that the phone has to say was said. */
    async silence() {
      for (let heard; heard !== cues;) await (heard = cues)
    },
    async playEach(files: readonly string[], due?: number) {
      const own = ++list
      sound.stopAllEffects()
      for (const file of files) {
        const length = await sound.playEffect({
          id: 1,
          address: localFile(file),
          volume: this.volume,
          due,
          begins: () => (this.cue = file),
        })
        if (own !== list) return
        if (due) due += length + BREATH
      }
    },
    /** At once, beside anything else. */
    play(file: string) {
      void sound.playEffect({ id: 2, address: localFile(file), volume: this.volume })
    },
    /** Again and again, until it is told to stop. */
    playMusic(file: string) {
      sound.playMusic(localFile(file), -1)
    },
    stopMusic: () => sound.stopMusic(),
  },
})

accompany({
  enter: () => useSounds().setVolume(roomSettings().soundEffectVolume),
  leave() {
    useSounds().stopMusic()
    void useSounds().playInTurn([])
  },
})
