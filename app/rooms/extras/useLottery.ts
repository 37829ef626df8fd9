import { shallowRef } from 'vue'
import * as API from '@/api'
import { statistics } from '@/api/statistics'
import { quietly } from '@/api/granted'
import { evenly, useWheel } from '@/components/events/useWheel'
import { purchase, toRecharge } from '@/components/money/purchase'
import { useCountdown } from '@/composables/useCountdown'
import type { Prize, Wheel } from '../../../protocol/endpoints/game'
import { wheelPrizes } from '../../../protocol/wheel'

/** How long the wheel stands still before it shows the prizes. */
const REST = 1000

/** The lucky wheel: the service draws, the wheel turns to the first prize, and then all are shown. */
export function useLottery() {
  const burst = useCountdown()
  const lucky = shallowRef<number>()
  const winners = shallowRef<{ up: string; down: string }[]>([])
  const prizes = shallowRef<Prize[]>([])
  const { spin, play, reset: stop } = useWheel()

  function reset() {
    stop()
    prizes.value = []
  }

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
    const slot = wheelPrizes.find(({ id }) => id === won[0]!.id)?.slot ?? 0
    if (!(await play(evenly(slot / wheelPrizes.length), REST))) return
    stop()
    prizes.value = won.slice(0, 3)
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
