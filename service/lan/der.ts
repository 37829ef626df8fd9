/** The little of the DER notation that a certificate is written in. */
export function der(tag: number, ...parts: Buffer[]): Buffer {
  const body = Buffer.concat(parts)
  if (body.length < 0x80) return Buffer.concat([Buffer.from([tag, body.length]), body])
  const length = Buffer.from([body.length >> 8, body.length & 0xff])
  return Buffer.concat([Buffer.from([tag, 0x82]), length, body])
}

export const sequence = (...parts: Buffer[]) => der(0x30, ...parts)
export const text = (value: string) => der(0x0c, Buffer.from(value))
export const octets = (...parts: Buffer[]) => der(0x04, ...parts)
export const yes = der(0x01, Buffer.from([0xff]))
/** A positive number of any size. */
export const integer = (bytes: Buffer) => der(0x02, bytes[0]! > 0x7f ? Buffer.concat([Buffer.alloc(1), bytes]) : bytes)
/** To the second, without the century. */
export const time = (date: Date) =>
  der(
    0x17,
    Buffer.from(
      date
        .toISOString()
        .slice(2)
        .replace(/[-:T]|\.\d+/g, ''),
    ),
  )

/** The name of a standard, such as "2.5.29.17". */
export function oid(name: string) {
  const [first = 0, second = 0, ...rest] = name.split('.').map(Number)
  const digits = (value: number): number[] =>
    value < 0x80 ? [value] : [...digits(Math.floor(value / 0x80)).map((digit) => digit | 0x80), value & 0x7f]
  return der(0x06, Buffer.from([first * 40 + second, ...rest.flatMap(digits)]))
}
