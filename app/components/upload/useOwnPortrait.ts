import { shallowRef } from 'vue'
import { granted } from '@/api/granted'
import { uploadFileToTencentClound } from '@/api/uploads'
import * as API from '@/api'
import { type Area, pictures } from '@/platform/pictures'
import { dots, markSeen } from '@/store/notification'
import { tellPictureTrouble } from './pictureTrouble'

const WIDTH = 400

/** Makes a picture of the player's own their portrait. */
export function useOwnPortrait() {
  /** How much of it has been sent, while it is being sent. */
  const percent = shallowRef<number>()

  /** Answers the address of the new portrait; nothing when it failed, and the player knows why. */
  async function keep(name: string, picture: Blob, part: Area): Promise<string | undefined> {
    percent.value = 0
    try {
      const small = await pictures.compress(picture, WIDTH, part)
      const picKey = await uploadFileToTencentClound(name, small, (sent) => (percent.value = sent))
      const portrait = await granted(API.user.renewpic({ picKey }))
      // The hint that a picture of one's own is welcome has done its work.
      if (portrait) markSeen(dots.profile)
      return portrait?.picUrl
    } catch (error) {
      tellPictureTrouble(error)
    } finally {
      percent.value = undefined
    }
  }

  return { percent, keep }
}
