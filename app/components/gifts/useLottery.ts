import { onScopeDispose, shallowRef } from 'vue'
import * as API from '@/api'
import { statistics } from '@/api/statistics'
import { quietly } from '@/api/granted'
import { purchase, toRecharge } from '@/components/money/purchase'
import { useCountdown } from '@/composables/useCountdown'
import { device } from '@/platform/device'
import { pause } from '@/utils/time'
import type { Prize, Wheel } from '../../../protocol/endpoints/game'
import { wheelPrizes } from '../../../protocol/wheel'

/** One full turn, and what the wheel does after it stops before it shows the prizes. */
const TURN = 1500
const REST = 1000
/** Turns before it looks for the prize. */
const TURNS = 2

/** The lucky wheel: the service draws, the wheel turns to the first prize, and then all are shown. */
export function useLottery() {
  const burst = useCountdown()
  const lucky = shallowRef<number>()
  const winners = shallowRef<{ up: string; down: string }[]>([])
  const prizes = shallowRef<Prize[]>([])
  /** How far the wheel turns, in degrees, and for how long. At rest it stands at 0. */
  const spin = shallowRef<{ angle: number; time: number }>()
  /** Hiding the wheel ends its turn. */
  let turn = 0

  function reset() {
    turn++
    spin.value = undefined
    prizes.value = []
  }
  onScopeDispose(reset)

  function hear({ rampageEndSec = 0, curRampagePoint }: Partial<Wheel>) {
    burst.start(rampageEndSec)
    lucky.value = curRampagePoint
  }

  async function load() {
    reset()
    const reply = await quietly(API.game.getTurntable())
    if (!reply) return
    hear(reply)
    winners.value = reply.winList ?? []
  }

  async function show(won: Prize[]) {
    const own = ++turn
    const slot = wheelPrizes.find(({ id }) => id === won[0]!.id)?.slot ?? 0
    const time = device.isCalm() ? 0 : (TURNS + slot / 6) * TURN
    spin.value = { angle: TURNS * 360 + slot * 60, time }
    await pause(time + REST)
    if (own !== turn) return
    prizes.value = won.slice(0, 3)
    spin.value = undefined
  }

  /** Answers when the wheel has its prizes and begins to turn. */
  async function draw(nums: number) {
    if (spin.value) return
    const reply = await purchase({
      what: ['wheel', nums],
      send: (paying) => API.game.lottery({ raffle_nums: nums, ...paying }),
      refused: '抽奖失败',
      poor: () => toRecharge('转盘-余额不足-进入充值'),
    })
    if (!reply) return
    void statistics.submit('大转盘-抽奖', { nums })
    hear(reply)
    if (reply.raffleList?.length) void show(reply.raffleList)
  }

  return { time: burst.countDownTime, lucky, winners, prizes, spin, load, reset, draw }
}
