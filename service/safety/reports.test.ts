/*
 * Sends reports through the real `getReport` operation of a server without a port, then reads the
 * `reports` table directly. First come reports that must be refused, then two that are kept, and
 * at last the reporter leaves. The steps build on each other: the table has to hold exactly the
 * two accepted rows.
 */
import { expect, it } from 'vitest'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { createAccount, forgetAccount } from '../accounts/account'
import { rows } from '../database'
import { createServer } from '../http/server'
import '../operations'
import { kindOf } from '../uploads/pictures'
import { keepPicture } from '../uploads/store'
import { Visitor } from '../../tests/unit/visitor'

const server = await createServer({ live: false })

it('keeps what a player reports, with pictures of their own alone, and forgets how to reach them when they go', async () => {
  const [me, other] = [createAccount({ registered: 1 }), createAccount({ registered: 1 })]
  const visitor = new Visitor(server).signIn(me.uId)
  // By itself this is a report that passes; each case changes only the field it is about.
  const report = (change: object = {}) =>
    visitor.call(myCommon.getReport, {
      yUId: other.korvaneId,
      gId: 7,
      option: 3,
      content: '  他一直在骂人，大家都听见了',
      file_json: '[]',
      contact: '微信 xiaolu',
      ...change,
    })

  // One's own number is answered like an unknown one. The short text has twelve characters but
  // only nine without the spaces at its end, so it falls below ten.
  for (const [change, says] of [
    [{ yUId: 999_999 }, '没有找到该玩家'],
    [{ yUId: me.korvaneId }, '没有找到该玩家'],
    [{ content: '九个字九个字九个字   ' }, '描述最少10个字'],
    [{ option: 7 }, '请求无法识别'],
  ] as const)
    expect(await report(change)).toMatchObject({ says })

  const jpeg = Buffer.from('ffd8ff', 'hex')
  const [own, foreign] = await Promise.all(
    [me, other].map(async ({ uId }) => `/uploads/${await keepPicture(uId, 'shot.jpg', kindOf(jpeg)!, jpeg)}`),
  )
  // Pictures of somebody else and from elsewhere are dropped silently; the report itself still
  // counts.
  expect(await report({ file_json: JSON.stringify([own, foreign, 'https://elsewhere.test/a.jpg']) })).toMatchObject({ code: 200 })
  expect(await report({ file_json: 'not a list' })).toMatchObject({ code: 200 })
  // Option 3 has become its reason in words, and the content keeps the spaces at its start, for
  // trimming serves only to measure it.
  const kept = {
    reporter: me.korvaneId,
    reported: other.korvaneId,
    gId: 7,
    reason: '谩骂攻击',
    content: '  他一直在骂人，大家都听见了',
    contact: '微信 xiaolu',
  }
  expect(rows('select * from reports')).toMatchObject([
    { ...kept, pictures: own },
    { ...kept, pictures: '' },
  ])

  // Both rows outlive their reporter; only the contact is emptied.
  forgetAccount(me)
  expect(rows('select reported, contact from reports')).toEqual([
    { reported: other.korvaneId, contact: '' },
    { reported: other.korvaneId, contact: '' },
  ])
})
