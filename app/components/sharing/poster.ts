import { encode } from 'uqr'

/** An invitation as a picture: who asks, and a code that leads into the app. */
interface Told {
  name: string
  sex?: number
  portrait: string
  link: string
}

const [WIDTH, HEIGHT] = [750, 1060]
const [INK, CREAM, LAMP] = ['#12162b', '#fff6e6', '#ff9140']
const CODE = { x: 175, y: 460, size: 400 }

const load = (src: string) =>
  new Promise<HTMLImageElement | undefined>((done) => {
    const image = new Image()
    image.crossOrigin = 'anonymous'
    image.addEventListener('load', () => done(image))
    image.addEventListener('error', () => done(undefined))
    image.src = src
  })

function drawCode(paper: CanvasRenderingContext2D, link: string) {
  const { size, data } = encode(link, { border: 0 })
  // Whole points: a camera reads no seams.
  const step = Math.floor(CODE.size / size)
  const edge = (CODE.size - step * size) >> 1
  data.forEach((row, y) => row.forEach((dark, x) => dark && paper.fillRect(CODE.x + edge + x * step, CODE.y + edge + y * step, step, step)))
}

/** The signs that stand beside names everywhere: on which colour, and how they are drawn around their middle. */
const sexes: Record<number, [colour: string, sign: string] | undefined> = {
  1: ['#8fc0ff', 'M-9 3a6 6 0 1 0 12 0a6 6 0 1 0-12 0M1.5-1.5L9-9M3-9h6v6'],
  2: ['#ffa9c5', 'M-6-4a6 6 0 1 0 12 0a6 6 0 1 0-12 0M0 2v9M-4.5 6.5h9'],
}

/** The name in the middle of the line, and the sign behind it. */
function drawName(paper: CanvasRenderingContext2D, name: string, sex = 0) {
  const sign = sexes[sex]
  const [room, y] = [sign ? 52 : 0, 430]
  const longest = WIDTH - 80 - room
  paper.font = '700 36px system-ui, sans-serif'
  const width = Math.min(longest, paper.measureText(name).width)
  paper.fillText(name, (WIDTH - room) / 2, y, longest)
  if (!sign) return
  paper.save()
  paper.translate((WIDTH + width) / 2, y - 13)
  paper.fillStyle = sign[0]
  paper.beginPath()
  paper.arc(0, 0, 18, 0, 2 * Math.PI)
  paper.fill()
  paper.lineWidth = 3
  paper.strokeStyle = INK
  paper.stroke(new Path2D(sign[1]))
  paper.restore()
}

export async function drawPoster({ name, sex, portrait, link }: Told): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT })
  const paper = canvas.getContext('2d')!
  const middle = WIDTH / 2
  const write = (text: string, y: number, size: number, weight = 400) => {
    paper.font = `${weight} ${size}px system-ui, sans-serif`
    paper.fillText(text, middle, y, WIDTH - 80)
  }

  paper.fillStyle = CREAM
  paper.fillRect(0, 0, WIDTH, HEIGHT)
  // One side of everything is lit, the other in the shade.
  paper.fillStyle = LAMP
  paper.fillRect(0, 0, WIDTH, 300)
  paper.fillStyle = 'rgb(18 22 43 / 12%)'
  paper.fillRect(middle, 0, middle, 300)

  paper.fillStyle = INK
  paper.textAlign = 'center'
  write('扫码加好友', 100, 60, 700)
  write('得钻石，涨等级', 160, 34)

  paper.save()
  paper.beginPath()
  paper.arc(middle, 290, 84, 0, 2 * Math.PI)
  paper.fillStyle = CREAM
  paper.fill()
  paper.clip()
  const face = (portrait && (await load(portrait))) || (await load('/static/art/letter.svg'))
  if (face) paper.drawImage(face, middle - 76, 214, 152, 152)
  paper.restore()

  drawName(paper, name, sex)
  drawCode(paper, link)
  write('扫码下载app，APP内加我好友', 930, 30)
  write('领取钻石，等级', 976, 30)
  return new Promise((done, fail) => canvas.toBlob((blob) => (blob ? done(blob) : fail(new Error('No picture'))), 'image/png'))
}
