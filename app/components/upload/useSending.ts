import { uploadFileToTencentClound } from '@/api/uploads'
import { pictures } from '@/platform/pictures'

/** Sends the picture that a form has kept on the phone, and answers its address. What has arrived is not sent again; what has an address already stays as it is. */
export function useSending(name: string) {
  let sent = { picture: '', url: '' }
  return async (picture: string) => {
    if (!picture.startsWith('data:')) return picture
    if (sent.picture !== picture) sent = { picture, url: await uploadFileToTencentClound(name, await pictures.read(picture)) }
    return sent.url
  }
}
