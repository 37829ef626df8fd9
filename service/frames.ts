/** A text of so many bytes tells its length in a byte, a longer one in three, and one of more than this in nine. */
const [SHORT, LONG] = [125, 65_535]

/** A text as WebSockets carry it from the service: written out once, it can go to everybody who is told the same. */
export function frameOf(text: string): Buffer {
  const length = Buffer.byteLength(text)
  const start = length <= SHORT ? 2 : length <= LONG ? 4 : 10
  const frame = Buffer.allocUnsafe(start + length)
  frame.write(text, start)
  // A whole text.
  frame[0] = 0x81
  if (start === 2) frame[1] = length
  else if (start === 4) frame.writeUInt16BE(length, 2)
  else frame.writeBigUInt64BE(BigInt(length), 2)
  if (start > 2) frame[1] = start === 4 ? 126 : 127
  return frame
}
