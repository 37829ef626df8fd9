/*
 * Checks which popup currentModal picks from those raised by showModal and those that follow the
 * game and user stores. A new Pinia before each test lets the stores share state within a test and
 * not between tests.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it } from 'vitest'
import { useGame } from './game'
import { useModalManager } from './modal_manager'
import { useUser } from './user'

describe('which popup shows', () => {
  beforeEach(() => setActivePinia(createPinia()))

  it('gives the screen to the most important one and keeps the others waiting with what they show', () => {
    const modals = useModalManager()
    const calendar = { getBonusCount: 2, surplusBonusCount: 5, getBonusPortrait: [], signinList: {} }
    modals.showModal({ modalName: 'signInReward', data: calendar })
    modals.showModal({ modalName: 'importantNotice', data: { title: '维护', content: '今晚三点' } })
    // importantNotice stands fifth in modalOrder and signInReward last; closing the first lets the
    // other through with its data intact.
    expect(modals.currentModal.name).toBe('importantNotice')
    modals.closeModal('importantNotice')
    expect(modals.currentModal).toEqual({ name: 'signInReward', show: true, data: calendar })
  })

  it('shows a medal once, and a prize only when it can be claimed', () => {
    const modals = useModalManager()
    const medal = { id: 42, medal_level: 1, color_pic: '', desc: '', surplus_num: 0 }
    useGame().pushWaitMedalArr(medal)
    expect(modals.currentModal.name).toBe('medal')
    // The medal still waits in waitMedalArr; being in overMedalArr too is enough to hide it.
    useGame().pushOverMedalArr('42')
    expect(modals.currentModal).toEqual({ show: false })
    // winningPrizes shows as soon as its list holds an entry, so this prize with id 0 must not get
    // in.
    useUser().pushWinningPrizesList({ id: 0, rType: 'win', bonus_title: '', bonus_list: [] })
    expect(modals.currentModal).toEqual({ show: false })
  })

  it('lists one level-up once, whether its id is a number or a text', () => {
    const modals = useModalManager()
    const notice = { id: 7, type: 2, config: { title: '', laset_end_exp: 0, bonus: [] } } as const
    modals.SET_CONTAINER_LEVE_UPGRADE_NOTICE({ ...notice, config: { ...notice.config, bonus: [] } })
    // Ids are compared as text, so '7' counts as the 7 that already waits.
    modals.SET_CONTAINER_LEVE_UPGRADE_NOTICE({ ...notice, id: '7' as unknown as number, config: { ...notice.config, bonus: [] } })
    expect(modals.getModalData('levelUpgrade')).toHaveLength(1)
  })
})
