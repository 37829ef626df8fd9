import { expect, it } from 'vitest'
import { nickNameOf } from '../../../../service/accounts/words'
import { drawNickname, leftName, nicknameLimit, rightName } from './nicknames'

it('draws only names that the service takes', () => {
  expect([leftName.length, rightName.length]).toEqual([52, 56])
  for (const left of leftName) for (const right of rightName) expect(nickNameOf(`${left}的${right}`)).toBe(`${left}的${right}`)
  expect(drawNickname()).toMatch(/^.{2,3}的.{2,3}$/)
})

it.each([['Juzi77', 10], ['Juzi橘', 6], ['', 10]])('%j may have %i characters', (text, limit) => expect(nicknameLimit(text)).toBe(limit))
