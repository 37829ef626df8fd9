import sharp from 'sharp'
import { renderSVG } from 'uqr'
import { user } from '../../protocol/endpoints/user'
import { serve } from '../api'
import { settings } from '../settings'

/** The group of players in a messenger, as a code to scan. As a picture of dots it can also be kept among others on a phone. */
const draw = async (link: string) => {
  const picture = await sharp(Buffer.from(renderSVG(link, { border: 2, pixelSize: 12 })))
    .png({ palette: true })
    .toBuffer()
  return `data:image/png;base64,${picture.toString('base64')}`
}
const { community } = settings
const code = community && URL.canParse(community) ? draw(community) : undefined

serve(user.getQrcode, async () => ({ qrcodeList: code ? [{ img: await code }] : [] }))
