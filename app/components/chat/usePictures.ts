import { onScopeDispose, shallowRef } from 'vue'
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { uploadFileToTencentClound, UploadFailed } from '@/api/uploads'
import { tellPictureTrouble } from '@/components/upload/pictureTrouble'
import { newId } from '@/platform/device'
import { pictures } from '@/platform/pictures'
import { keepMessages } from './talks'

/** Wide enough to read what a screenshot shows. */
const WIDTH = 1080
const LOST = '图片发送失败，请重试'

/** A picture on its way into a talk. */
export interface Outgoing {
  id: string
  file: Blob
  /** Where the phone shows it from. */
  url: string
  /** How much of it has arrived; nothing once that has failed. */
  percent?: number
  /** Its address, once all of it has. */
  address?: string
}

/** Sends pictures to somebody. One that fails waits for another try, which goes on where the first one ended. */
export function usePictures(other: number) {
  const outgoing = shallowRef<readonly Outgoing[]>([])
  const change = (id: string, fields: Partial<Outgoing>) =>
    (outgoing.value = outgoing.value.map((picture) => (picture.id === id ? { ...picture, ...fields } : picture)))
  const release = ({ url }: Outgoing) => URL.revokeObjectURL(url)
  function drop(picture: Outgoing) {
    outgoing.value = outgoing.value.filter(({ id }) => id !== picture.id)
    release(picture)
  }

  /** Its address in the store; what has arrived there is not sent again. */
  async function upload({ id, file, address }: Outgoing) {
    if (address) return address
    const image = await uploadFileToTencentClound('', await pictures.compress(file, WIDTH), (percent) => change(id, { percent }))
    change(id, { address: image })
    return image
  }

  async function send(picture: Outgoing) {
    const { id } = picture
    change(id, { percent: 0 })
    const image = await upload(picture).catch((error) => {
      tellPictureTrouble(error)
      // Another try would read it no better.
      if (!(error instanceof UploadFailed)) drop(picture)
    })
    const reply = image && (await granted(API.chat.sendImg({ receiver_id: other, talk_type: 1, image, requestId: id }), LOST, LOST))
    const message = dataOf(reply || undefined)
    if (!message) return change(id, { percent: undefined })
    keepMessages(other, [message])
    drop(picture)
  }

  async function add(from: 'album' | 'camera') {
    const [file] = await pictures.pick(from)
    if (!file) return
    const picture = { id: newId(), file, url: URL.createObjectURL(file) }
    outgoing.value = [...outgoing.value, picture]
    await send(picture)
  }
  onScopeDispose(() => outgoing.value.forEach(release))

  return { outgoing, add, send }
}
