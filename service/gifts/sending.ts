/*
 * Lists the gifts, shows those in a player's bag, and handles giving them. An order is read and
 * priced first, then handed to `sell` with a check and a callback. The callback moves the gifts,
 * records the feats and writes messages for gifts given outside a room. Rooms are told only on
 * commit.
 */
import { game } from '../../protocol/endpoints/game'
import { lineTypes } from '../../protocol/lines'
import { type Account, changeAccount } from '../accounts/account'
import { reaches } from '../accounts/blocks'
import { userRecord } from '../accounts/profile'
import { Refusal, serve } from '../api'
import { giftCard, send } from '../chat/sending'
import { onCommit } from '../database'
import { addFeat } from '../feats/feats'
import { bagOf, takeFromBag } from '../goods/bag'
import { validity } from '../goods/validity'
import { type About, book } from '../money/ledger'
import { refuseTeenagers, sell } from '../money/purchase'
import { onPage, pageAsked } from '../pages'
import { post } from '../rooms/feed'
import { catalogue } from './catalogue'
import { type Giving, priceOfGiving, readOrders } from './orders'

serve(game.getGiftList, ({ page, pageNum }, { account }) => ({
  giftList: onPage(catalogue, pageAsked(page, pageNum, 20)).map(({ gift }) => gift),
  user: { userAsset: userRecord(account, account).userAsset },
}))

/** Gifts that were won and not yet given, in the order of the catalogue. */
serve(game.userGiftBag, (_given, { account }) => {
  // The bag names its things by picture, which is what joins them to catalogue rows. A thing that
  // matches no row is left out.
  const held = new Map(bagOf(account).map((pieces) => [pieces.thing, pieces]))
  return {
    giftList: catalogue.flatMap(({ row, gift }) => {
      const pieces = held.get(row.picture)
      return pieces ? [{ ...gift, surplus_num: pieces.count, time_show: validity(pieces.until) }] : []
    }),
  }
})

/** What a line of the ledger tells of a gift, and of the other one: who gave it, or got it. */
const aboutGift = ({ row, count, room }: Giving, { korvaneId }: Account): About => ({
  gift: row.picture,
  count,
  player: korvaneId,
  room: room?.zId,
})

/** The receiver gains charm, and earns by what others pay in gold diamonds. */
function give(from: Account, giving: Giving) {
  const { to, row, gift, count, fromBag } = giving
  // Gifts are taken one giving after another, so two orders for the same gift draw on the same
  // pieces: with 3 in the bag, two orders of 2 fail at the second.
  if (fromBag && !takeFromBag(from, row.picture, count)) throw new Refusal('背包里的礼物不够了')
  const charm = gift.charm_num * count
  // Gifts from the bag and gifts to oneself earn nothing, though both still bring charm. A gift at
  // 10 gold diamonds, given 3 times, earns 30. Accounts are compared as objects, not by id.
  const earns = row.gold && !fromBag && to !== from
  book(to, 'giftReceived', { earnings: earns ? row.price * count : 0 }, { ...aboutGift(giving, from), charm })
  // Charm is read from the account at this moment, so several gifts to one player in an order add
  // up.
  changeAccount(to, { charm: to.charm + charm })
}

function remember(from: Account, giving: Giving) {
  const { to, count } = giving
  // Giving to oneself counts as no feat on either side.
  if (to === from) return
  // The giver's feat finds the receiver in `giving.to`; the receiver's needs `from` added.
  addFeat(from, 'gave', giving, count)
  addFeat(to, 'received', { ...giving, from }, count)
}

function show(from: Account, { to, room, row, gift, count }: Giving) {
  if (!room) return
  post(room, {
    mType: lineTypes.gift,
    from: from.uId,
    to: to.uId,
    content: `${from.nickName} 送给 ${to.nickName}`,
    more: {
      giftId: gift.gift_id,
      name: gift.name,
      giftCount: count,
      picThumb: gift.pic_thumb,
      picUrl: gift.pic_url,
      picIndex: row.picture,
      isSvga: gift.isSvga,
      isFull: gift.is_full,
    },
  })
}

serve(game.sendGift, ({ giftArr = '', requestId, agreedGold }, { account }) => {
  refuseTeenagers(account)
  const givings = readOrders(account, giftArr)
  // Describes the order in plain values, in the order given, including the room and whether each
  // gift comes from the bag.
  const ordered = givings.map(({ to, room, gift, count, fromBag }) => [to.korvaneId, room?.zId, gift.gift_id, count, fromBag])
  // Here the other one is the receiver, as this is the giver's line; `give` names the giver
  // instead. Bag gifts stay in the list at a price of zero.
  const items = givings.map((giving) => ({ price: priceOfGiving(giving), about: aboutGift(giving, giving.to) }))
  /** Outside a room, a gift comes as a message. */
  const letters = givings.filter(({ room, to }) => !room && to !== account)
  const check = () => {
    // One receiver who can't be reached refuses the whole order, gifts to others included.
    if (!letters.every(({ to }) => reaches(account, to))) throw new Refusal('TA现在收不到礼物')
  }
  return sell(account, { requestId, agreedGold, reason: 'gift', what: ['gift', ordered], items, check }, () => {
    // All gifts move before any feat is added, so a bag that runs short throws first.
    for (const giving of givings) give(account, giving)
    for (const giving of givings) remember(account, giving)
    // What the room has seen can't be taken back.
    onCommit(() => givings.forEach((giving) => show(account, giving)))
    const messages = letters.map(({ to, gift, count }) => send(account, to, giftCard(gift.gift_id, count)))
    // With no letters, the length of 0 spreads to nothing and the reply has no `messages` field.
    return { coinNum: account.coins, goldCoinNum: account.goldCoins, ...(messages.length && { messages }) }
  })
})
