/*
 * Sends pictures to the server and follows them from upload to deletion. A call gives a grant, the
 * bytes are posted to an address that holds it, and the key that comes back names the picture in
 * the store. Some tests measure or name pictures directly, and others run the clearing with a
 * later time instead of waiting a day. The store is shared, so the tests make new accounts and
 * look at their own keys.
 */
import { existsSync } from 'node:fs'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { uploads } from '../../protocol/endpoints/uploads'
import { user } from '../../protocol/endpoints/user'
import { createAccount } from '../accounts/account'
import { createServer } from '../http/server'
import '../operations'
import { Visitor } from '../../tests/unit/visitor'
import { isShowable, keyFor, kindOf } from './pictures'
import { deleteOldPictures, hidePicture, pathOf, showPicture } from './store'

const server = await createServer({ live: false })
/** As much of a JPEG as tells its size, behind a comment. */
const jpegOf = (width: number, height: number) => {
  // The comment holds the same two bytes as the marker behind it, so a plain search would stop too
  // early. jpegSize begins at 2, steps over 2 + 4 bytes to 8, and reads the height at 13 and the
  // width at 15.
  const head = Buffer.from('ffd8fffe0004ffc0ffc0001108000000000301', 'hex')
  head.writeUInt16BE(height, 13)
  head.writeUInt16BE(width, 15)
  return Buffer.concat([head, Buffer.alloc(100)])
}
const place = 'N 48 12.5'
/**
 * Orientation 6 means a quarter turn, so the 400 by 300 picture must come back as 300 by 400.
 */
const jpeg = await sharp({ create: { width: 400, height: 300, channels: 3, background: 'teal' } })
  .withExif({ IFD0: { ImageDescription: place } })
  .withMetadata({ orientation: 6 })
  .jpeg()
  .toBuffer()

const visitor = () => new Visitor(server).signIn(createAccount({ registered: 1 }).uId)

/**
 * Sends with a grant of `phone`, but with the cookie of `by`. `send` is handed back so that a used
 * grant can be tried again.
 */
async function post(phone: Visitor, bytes: Buffer, { name = 'me.jpg', by = phone } = {}) {
  const { grant } = await phone.call(uploads.getGrant, { name })
  const send = () =>
    server.inject({
      method: 'POST',
      url: `/uploads/${grant}`,
      headers: { 'content-type': 'image/jpeg', cookie: by.cookie },
      payload: bytes,
    })
  return { send, reply: (await send()).json<{ error: { errno: number; usermsg: string }; key: string }>() }
}

it('keeps a picture without what stood beside it, and hands it out; only its owner makes it a portrait or deletes it', async () => {
  const [owner, other] = [visitor(), visitor()]
  const { reply, send } = await post(owner, jpeg)
  expect(reply.key).toMatch(/^\d+_me\.jpg$/)
  expect((await send()).json()).toMatchObject({ error: { errno: 401 } })

  const address = `/uploads/${reply.key}`
  const got = await server.inject(address)
  expect(got.headers).toMatchObject({ 'content-type': 'image/jpeg', 'x-content-type-options': 'nosniff' })
  expect([jpeg, got.rawPayload].map((bytes) => bytes.includes(place))).toEqual([true, false])
  expect(await sharp(got.rawPayload).metadata()).toMatchObject({ width: 300, height: 400 })

  expect((await other.call(user.renewpic, { picKey: address })).says).toBe('请重新选择头像')
  // The host is cut off, and the bare address is kept.
  expect(await owner.call(user.renewpic, { picKey: `http://cdn.example${address}` })).toMatchObject({ picUrl: address })
  expect((await owner.call(user.renewpic, { picKey: 'https://tracker.example/me.jpg' })).says).toBe('请重新选择头像')

  expect((await other.call(uploads.remove, { key: reply.key })).says).toBe('只能删除自己的图片')
  expect((await owner.call(uploads.remove, { key: reply.key })).says).toContain('还在使用')
  expect(existsSync(pathOf(reply.key)!)).toBe(true)
  // Another portrait takes the picture out of use, so it can be deleted without waiting for a day
  // to pass.
  await owner.call(user.renewpic, { picKey: '/static/static1/AIHead/nan/1.jpg' })
  expect(await owner.call(uploads.remove, { key: reply.key })).toMatchObject({ code: 200 })
  expect(existsSync(pathOf(reply.key)!)).toBe(false)
})

it('refuses what is no picture, too large, or sent by somebody else', async () => {
  const [owner, other] = [visitor(), visitor()]
  expect((await post(owner, Buffer.from('<script>'))).reply.error.usermsg).toContain('请选择')
  expect((await post(owner, Buffer.concat([jpeg, Buffer.alloc(2 * 1024 * 1024)]))).reply.error.usermsg).toBe('图片不能超过2MB')
  expect((await post(owner, jpeg, { by: other })).reply.error.errno).toBe(401)
  // The first claims 400 million points; the second has a fair size but nothing behind it to draw.
  for (const bytes of [jpegOf(20_000, 20_000), jpegOf(400, 400)])
    expect((await post(owner, bytes)).reply.error.usermsg).toContain('尺寸太大或已损坏')
})

it.each(['jpeg', 'png', 'webp'] as const)('takes a %s that every phone can show, and none that would fill its memory', async (format) => {
  const draw = (side: number, options = {}) =>
    sharp({ create: { width: side, height: 3600, channels: 3, background: 'red' } })
      .toFormat(format, options)
      .toBuffer()
  const [small, large] = [await draw(1080), await draw(1200)]
  // 3,888,000 points are taken and 4,320,000 are too many. Twenty bytes still tell the kind, but
  // not the size.
  expect([small, large, small.subarray(0, 20)].map((bytes) => isShowable(kindOf(bytes)!, bytes))).toEqual([true, false, false])
})

it('keeps a picture as long as somebody shows it, and a day longer', async () => {
  const owner = visitor()
  const [first, second, unused] = [await post(owner, jpeg), await post(owner, jpeg), await post(owner, jpeg)].map(({ reply }) => reply.key)
  for (const key of [first, second]) await owner.call(user.renewpic, { picKey: `/uploads/${key}` })
  const left = () => [first, second, unused].map((key) => existsSync(pathOf(key!)!))
  await deleteOldPictures()
  expect(left()).toEqual([true, true, true])
  // 25 hours on, the first has been out of use since the second took its place, and the third was
  // never shown.
  await deleteOldPictures(Date.now() + 25 * 3_600_000)
  expect(left()).toEqual([false, true, false])
})

it('keeps a picture that is shown in two places until both are gone', async () => {
  const owner = visitor()
  const picKey = `/uploads/${(await post(owner, jpeg)).reply.key}`
  const isLeft = async () => {
    await deleteOldPictures(Date.now() + 25 * 3_600_000)
    return existsSync(pathOf(picKey.slice(9))!)
  }
  // Choosing the same portrait twice must count as one place. With showPicture there are two, so
  // one remains after the portrait changes, and none after hidePicture.
  for (let time = 0; time < 2; time++) await owner.call(user.renewpic, { picKey })
  showPicture(picKey)
  await owner.call(user.renewpic, { picKey: '/static/static1/AIHead/nan/1.jpg' })
  expect(await isLeft()).toBe(true)
  hidePicture(picKey)
  expect(await isLeft()).toBe(false)
})

it('gives two pictures of one moment two names', async () => {
  const owner = visitor()
  const keys = await Promise.all(Array.from({ length: 8 }, async () => (await post(owner, jpeg)).reply.key))
  expect(new Set(keys).size).toBe(8)
})

// The ending follows the bytes, which are a JPEG, and not the given name. 我 is not matched by \w,
// so nothing is left of that name.
it.each([
  ['a.jpg', '5_a.jpg'],
  ['../../etc/pass wd.svg', '5_passwd.jpg'],
  ['C:\\me\\我.png', '5_.jpg'],
])('%s is stored as %s', (name, key) => expect(keyFor(name, kindOf(jpeg)!, 5)).toBe(key))
