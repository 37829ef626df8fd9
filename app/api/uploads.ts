import { isDone } from './granted'
import { config } from '@/config'
import { type Stored, uploads as endpoints } from '../../protocol/endpoints/uploads'
import { type ApiReply } from '../../protocol/replies'
import { client } from './call'

const calls = /* @__PURE__ */ client(endpoints)

/** Why a picture was not stored, in words for the player. */
export class UploadFailed extends Error {}
const LOST = '上传失败，请检查网络后重试'

/** `fetch` can't tell how far the sending of a body has come; the older request can. */
const post = (url: string, picture: Blob, onProgress?: (percent: number) => void) =>
  new Promise<ApiReply<Stored>>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', url)
    request.responseType = 'json'
    request.withCredentials = true
    request.timeout = 100_000
    request.upload.addEventListener('progress', ({ loaded, total }) => onProgress?.((loaded / total) * 100))
    // It ends well or badly; only an answer leaves something behind.
    request.addEventListener('loadend', () =>
      request.response ? resolve(request.response as ApiReply<Stored>) : reject(new UploadFailed(LOST)),
    )
    request.setRequestHeader('content-type', picture.type)
    request.send(picture)
  })

/** Stores a picture and answers its address. */
export async function uploadFileToTencentClound(name: string, picture: Blob, onProgress?: (percent: number) => void): Promise<string> {
  const allowed = await calls.getGrant({ name }).catch(() => undefined)
  if (!allowed?.grant) throw new UploadFailed(allowed?.error.usermsg || LOST)
  const stored = await post(`${config.host}/uploads/${allowed.grant}`, picture, onProgress)
  if (!isDone(stored) || !stored.key) throw new UploadFailed(stored.error.usermsg || LOST)
  return `${config.musicUrl}/uploads/${encodeURIComponent(stored.key)}`
}

/** Deletes a picture of one's own. It never fails: what can't be deleted now is in nobody's way. */
export const deleteFileToTencentClound = (key: string) => calls.remove({ key }).catch(() => undefined)
