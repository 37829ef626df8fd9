/*
 * Lets people post pictures with a grant and serves stored pictures by key. A page asks getGrant
 * for a grant tied to its account and a name, then posts the raw image bytes to /uploads/:grant,
 * where they are checked, redrawn, weighed and kept, and the new key comes back. An upload that
 * fails still answers with status 200 and carries its errno in the body, while a picture that
 * isn't there is a plain 404.
 */
import { randomBytes } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import type { FastifyInstance } from 'fastify'
import { type Stored, uploads } from '../../protocol/endpoints/uploads'
import { type ApiReply, code } from '../../protocol/replies'
import { onFarewell } from '../accounts/account'
import { askerOf, tokenOf } from '../accounts/sessions'
import { Refusal, serve } from '../api'
import { report } from '../trouble'
import { Turns } from '../turns'
import { grantPicture, useGrant, weigh } from './grants'
import { isShowable, kindOf, redrawn, typeOfKey } from './pictures'
import { forgetPictures, isOwn, keepPicture, pathOf, removePicture } from './store'

const MOST = 2 * 1024 * 1024
/** Each takes a thread that files and passwords would wait for. */
const drawing = new Turns()

/** A picture without a name is for few eyes: nobody else can guess where it lies. */
serve(uploads.getGrant, ({ name }, { account }) => ({
  grant: grantPicture(account.uId, name?.slice(-100) || randomBytes(18).toString('base64url')),
}))

serve(uploads.remove, async ({ key = '' }, { account }) => {
  if (!isOwn(key, account.uId)) throw new Refusal('只能删除自己的图片')
  if (!(await removePicture(key))) throw new Refusal('这张图片还在使用，不能删除')
  return {}
})

onFarewell(({ uId }) => forgetPictures(uId))

const answer = (errno: number, usermsg = '', stored?: Stored): ApiReply<Stored> => ({
  error: { errno, errmsg: usermsg, usermsg },
  ...stored,
})

/** Takes pictures, and hands them out. */
export function mountUploads(server: FastifyInstance) {
  server.get<{ Params: { key: string } }>('/uploads/:key', async ({ params: { key } }, reply) => {
    const path = pathOf(key)
    // A failing stat becomes undefined, and only undefined counts as missing below, so a file of 0
    // bytes would still be sent.
    const size = path && (await stat(path).catch(() => undefined))?.size
    if (!path || size === undefined) return reply.code(404).send()
    // Browsers may keep the answer for a year (31536000 seconds) without asking again, so the
    // bytes under a key must not change.
    return reply
      .headers({ 'cache-control': 'public, max-age=31536000, immutable', 'x-content-type-options': 'nosniff', 'content-length': size })
      .type(typeOfKey(key) ?? 'application/octet-stream')
      .send(createReadStream(path))
  })

  // Fastify keeps the image parser and the error handler inside this registration, so the other
  // routes parse and fail in their own way.
  void server.register(async (door) => {
    door.addContentTypeParser(/^image\//, { parseAs: 'buffer', bodyLimit: MOST }, (_request, body, done) => done(null, body))
    door.setErrorHandler((error: { statusCode?: number }, _request, reply) => {
      if (error instanceof Refusal) return reply.code(200).send(answer(error.errno, error.usermsg))
      const status = error.statusCode ?? 500
      if (status >= 500) report('An upload', error)
      return reply.code(200).send(answer(status, status === 413 ? '图片不能超过2MB' : '图片上传失败，请重试'))
    })
    door.post<{ Params: { grant: string } }>('/uploads/:grant', async (request) => {
      const grant = useGrant(request.params.grant)
      const asker = askerOf(tokenOf(request.headers.cookie))
      if (!grant || grant.uId !== asker?.account.uId) return answer(code.signedOut, '上传已过期，请重试')
      const picture = Buffer.isBuffer(request.body) ? request.body : Buffer.alloc(0)
      const kind = kindOf(picture)
      if (!kind) return answer(code.failed, '请选择JPG、PNG或WebP图片')
      // isShowable goes first, so a picture that it turns down takes no turn at drawing.
      const clean = isShowable(kind, picture) ? await drawing.take(grant.uId, () => redrawn(kind, picture)) : undefined
      if (!clean) return answer(code.failed, '图片尺寸太大或已损坏，请换一张')
      weigh(grant.uId, clean)
      return answer(code.ok, '', { key: await keepPicture(grant.uId, grant.name, kind, clean) })
    })
  })
}
