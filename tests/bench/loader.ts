import { connect } from 'node:net'

/** Asks for one address again and again over a few lasting connections, and tells how many answers came each second. */
const { PORT, ADDRESS, COOKIE } = process.env
const SECONDS = 3
const CONNECTIONS = 24

const request = `GET ${ADDRESS} HTTP/1.1\r\nhost: 127.0.0.1\r\ncookie: ${COOKIE}\r\n\r\n`
let answers = 0
let counting = false

/** Every answer to the same question is equally long. */
const lengthOf = (answer: Buffer) => {
  const head = answer.indexOf('\r\n\r\n')
  const length = /content-length: (\d+)/i.exec(answer.toString('latin1', 0, head))?.[1]
  return head < 0 || !length ? undefined : head + 4 + Number(length)
}

const lines = Array.from({ length: CONNECTIONS }, () => {
  const line = connect(Number(PORT), '127.0.0.1', () => line.write(request))
  line.setNoDelay()
  let length: number | undefined
  let got = 0
  line.on('data', (part) => {
    length ??= lengthOf(part)
    got += part.length
    if (got < (length ?? Infinity)) return
    got = 0
    if (counting) answers++
    line.write(request)
  })
  return line
})

const pause = (seconds: number) => new Promise((done) => setTimeout(done, seconds * 1000))
await pause(1)
counting = true
await pause(SECONDS)
counting = false
lines.forEach((line) => line.destroy())
process.send!(Math.round(answers / SECONDS))
