import { activity } from '../../protocol/endpoints/activity'
import type { Account } from '../accounts/account'
import { numberIn, Refusal, serve } from '../api'
import { chance } from '../chance'
import { sell } from '../money/purchase'
import { give, listed } from '../rewards/rewards'
import { drawsOf, takeDraw } from './draws'
import { luckyBags, productOf } from './luckyBags'
import { type LuckyWheel, luckyWheels, newYear, prizeAt, rulesOf, running } from './wheels'

/** A page shows one of the wheels. Whoever asks for none gets what runs. */
function wheelCalled(id: string | undefined): LuckyWheel {
  const wheel = numberIn(id) ? luckyWheels.find((known) => known.id === numberIn(id)) : running
  if (!wheel) throw new Refusal('活动已经结束')
  return wheel
}

const prizesOf = ({ prizes }: LuckyWheel) =>
  prizes.map(({ id, rewards }) => {
    const { name, picture } = listed(rewards)[0]!
    return { id, name, thumb: picture }
  })

/** The prize lies in the bag before the wheel turns. Asked again because an answer was lost, it is the same one. */
function draw(account: Account, wheel: LuckyWheel, { raffle_nums, requestId }: { raffle_nums?: string; requestId?: string }) {
  if (raffle_nums !== '1') throw new Refusal('一次只能抽一次')
  const check = () => {
    if (!drawsOf(account)) throw new Refusal('抽奖次数不够')
  }
  const sale = { requestId, agreedGold: undefined, reason: 'draw', what: ['draw', wheel.id], items: [], check } as const
  return sell(account, sale, () => {
    takeDraw(account)
    const { id, rewards } = prizeAt(wheel, chance())
    const [{ picture, count, days } = { picture: '', count: 0 }] = give(account, rewards, 'draw', { task: wheel.title })
    return { raffleList: [{ id, thumb: picture, count: days ? 0 : count }] }
  })
}

serve(activity.getNewyearturntable, (_given, { account }) => ({
  itemList: {
    item: luckyBags.map((bag) => ({
      itemId: bag.itemId,
      productId: productOf(bag),
      price: String(bag.yuan),
      activityStr: `送${bag.draws}次`,
      name: bag.name,
      priceStr: `￥${bag.yuan}`,
    })),
  },
  turnTableList: prizesOf(newYear),
  activity_rules: rulesOf(newYear),
  surplusRaffleCount: drawsOf(account),
}))
serve(activity.getNewyearraffle, (asked, { account }) => draw(account, newYear, asked))

const DRAWS = '/static/art/ticket.svg'
serve(activity.getNewyeartypeactivity, ({ id }, { account }) => {
  const wheel = wheelCalled(id)
  return {
    activityConfig: { title: wheel.title, ...wheel.look, fd_bg: '', button_task: '', button_raffle: '', activity_rules: rulesOf(wheel) },
    turnTableList: prizesOf(wheel),
    itemList: {
      item: luckyBags.map((bag) => ({
        itemId: bag.itemId,
        productId: productOf(bag),
        price: String(bag.yuan),
        topStr: `送${bag.draws}次`,
        image: '/static/art/purse.svg',
        name: bag.name,
        bottomStr: `￥${bag.yuan}购买`,
      })),
    },
    buySuccessShow: Object.fromEntries(
      luckyBags.map(({ itemId, rewards, draws }) => [
        itemId,
        [{ thumb: DRAWS, days: draws }, ...listed(rewards).map(({ picture, count }) => ({ thumb: picture, days: count }))],
      ]),
    ),
    surplusRaffleCount: drawsOf(account),
  }
})
serve(activity.getNewyeartyperaffle, (asked, { account }) => draw(account, wheelCalled(asked.id), asked))
