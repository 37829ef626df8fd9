import { MOST_POINTS } from '../../protocol/endpoints/uploads'
import { chooseFiles } from './chooseFiles'

/** A part of a picture, in its own points. */
export interface Area {
  x: number
  y: number
  width: number
  height: number
}

/** Pictures that the player has or takes. */
export interface Pictures {
  /** Lets the player choose, or take one with the camera. Nothing when they think better of it. */
  pick(from: 'album' | 'camera', most?: number): Promise<File[]>
  /** The picture or a part of it, not wider than this and small enough to send, and without where and when it was taken. */
  compress(picture: Blob, width: number, part?: Area): Promise<Blob>
  /** The picture as a text that the phone can show and remember, and back. */
  write(picture: Blob): Promise<string>
  read(text: string): Promise<Blob>
  /** Puts a picture among those of the phone. Answers whether it could. */
  save(picture: File): boolean
}

/** Formats that every phone can show. Telling so also makes iPhones hand over a JPEG in place of their own format. */
const FORMATS = 'image/jpeg,image/png,image/webp'

export const pictures: Pictures = {
  pick: async (from, most = 1) => (await chooseFiles({ accept: FORMATS, multiple: most > 1, camera: from === 'camera' })).slice(0, most),

  async compress(picture, width, part) {
    const image = await createImageBitmap(picture)
    const { x, y, ...size } = part ?? { x: 0, y: 0, width: image.width, height: image.height }
    const scale = Math.min(1, width / size.width, Math.sqrt(MOST_POINTS / (size.width * size.height)))
    const canvas = new OffscreenCanvas(Math.floor(size.width * scale), Math.floor(size.height * scale))
    const paper = canvas.getContext('2d')!
    // A JPEG has no transparency: what was clear becomes white, not black.
    paper.fillStyle = '#fff'
    paper.fillRect(0, 0, canvas.width, canvas.height)
    paper.imageSmoothingQuality = 'high'
    paper.drawImage(image, x, y, size.width, size.height, 0, 0, canvas.width, canvas.height)
    image.close()
    return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  },

  write: (picture) =>
    new Promise((resolve, reject) => {
      const reader = new FileReader()
      reader.addEventListener('load', () => resolve(reader.result as string))
      reader.addEventListener('error', reject)
      reader.readAsDataURL(picture)
    }),
  read: (text) => fetch(text).then((reply) => reply.blob()),

  save(picture) {
    const href = URL.createObjectURL(picture)
    Object.assign(document.createElement('a'), { href, download: picture.name }).click()
    // The browser has begun to copy it by then.
    setTimeout(() => URL.revokeObjectURL(href), 10_000)
    return true
  },
}
