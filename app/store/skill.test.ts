/*
 * Checks two rules of the skill store: how the picked seats are cut or padded to what the skill
 * takes, and that a kept result comes before the present state. Storage is emptied before each
 * case.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import type { Skill } from '../../protocol/endpoints/myCommon'
import { useSkill } from './skill'

const picks = (...seats: number[]) => seats.map((playerIndex) => ({ playerIndex }))
const skill = (skillSelectNum: number) => ({ oldRoleId: 15, skillSelectNum, skillSelectImage: 'eye.svg' }) as Skill

/**
 * A new Pinia runs the store's state function again at the next `useSkill()`, which reads storage
 * anew; storage itself survives.
 */
const restart = () => setActivePinia(createPinia())
beforeEach(() => {
  storage.clear()
  restart()
})

it.each([
  ['a place for each seat that the skill takes', 3, picks(1, 4), [...picks(1, 4), undefined]],
  ['no more than it takes', 3, picks(1, 4, 6, 7), picks(1, 4, 6)],
  ['all of them while no skill counts', undefined, picks(1, 4), picks(1, 4)],
])('shows %s', (_name, count, picked, shown) => {
  const store = useSkill()
  if (count) store.setSelfNowStateusSkill(skill(count))
  store.setSkillSelectUser(picked)
  expect(store.skillSelectUser).toEqual(shown)
})

it('finds what a skill brought after a restart, before anything newer', () => {
  useSkill().setStorageSkillRes({ oldRoleId: 15, skillSelectUser: picks(4), skillSelectImage: 'mark.svg', skillBtnShow: false })
  restart()
  const store = useSkill()
  store.setSelfNowStateusSkill(skill(2))
  store.setSkillBtnShow(true)
  const { cachedStorageSkillSelectUser, cachedStorageSkillSelectImage, cachedStorageSkillBtnShow } = store
  // One kept pick is padded to the two places of `skill(2)`. The kept `false` beats the present
  // `true`, because `??` passes over only null and undefined.
  expect([cachedStorageSkillSelectUser, cachedStorageSkillSelectImage, cachedStorageSkillBtnShow]).toEqual([
    [...picks(4), undefined],
    'mark.svg',
    false,
  ])
  store.setStorageSkillRes({})
  expect([store.cachedStorageSkillSelectImage, store.cachedStorageSkillBtnShow]).toEqual(['eye.svg', true])
})
