/** What gifts and goods are called and cost: the gift panel and the shop are made of it. Their pictures lie in `service/files`. */

export interface GiftRow {
  /** `gift/<picture>.svg` */
  picture: string
  name: string
  price: number
  /** What is paid: diamonds, or gold diamonds. */
  gold: boolean
  /** `svga/gift-<picture>.svga` plays over the whole screen (0), in a band across it (1) or in a square in its middle (2). */
  plays?: 0 | 1 | 2
}

const gift = (picture: string, name: string, price: number, plays?: 0 | 1 | 2): GiftRow => ({ picture, name, price, gold: false, plays })
const goldGift = (...row: Parameters<typeof gift>): GiftRow => ({ ...gift(...row), gold: true })

export const gifts: GiftRow[] = [
  gift('flower', '鲜花', 1),
  gift('candy', '棒棒糖', 2),
  gift('bomb', '迟早要完', 5),
  gift('kiss', '飞吻', 6),
  gift('tea', '奶茶', 9),
  gift('cheers', '干杯', 18, 2),
  gift('cake', '蛋糕', 28),
  goldGift('bear', '小熊', 36),
  gift('ring', '钻戒', 52),
  gift('wish', '心愿', 66),
  goldGift('balloon', '热气球', 88),
  gift('boat', '月亮船', 99),
  gift('crown', '王冠', 131),
  gift('wheel', '摩天轮', 188),
  gift('fireworks', '烟花', 299, 0),
  gift('car', '跑车', 388, 1),
  gift('whale', '鲸落', 520, 0),
  gift('castle', '城堡', 888, 0),
  gift('rocket', '火箭', 1314, 0),
  goldGift('moon', '满月', 1888, 0),
  gift('love', '爱心', 3),
  gift('melon', '西瓜汁', 12),
  gift('champagne', '香槟', 108),
  gift('money-gun', '钞票枪', 158),
  gift('star-wish', '星愿', 218),
]

export interface GoodsRow {
  /**
   * `goods/<picture>.svg`; a room has one for the night and one for the day (`-night`, `-day`).
   * What moves (entrance cards, entrance effects, speaking rings, some frames) also stands in `svga/<picture>.svga`.
   */
  picture: string
  name: string
  kind: 'frame' | 'room' | 'entrance' | 'effect' | 'speak' | 'card'
  /** For 7 days, 30 days and for good, or for one card, however many; a price of 0 is not for sale. */
  prices: [week: number, month: number, forever: number]
  gold: boolean
  /** An entrance effect plays over the whole screen, not in a band across it. */
  fullScreen?: true
  /** A frame that moves. */
  moves?: true
  /** Marks of the shop. What is new gets a red dot, once. */
  isNew?: true
  isHot?: true
}

const goods = (kind: GoodsRow['kind'], picture: string, name: string, week: number, gold = false): GoodsRow => ({
  picture: `${kind}-${picture}`,
  name,
  kind,
  prices: [week, week * 3, week * 12],
  gold,
})

export const goodsTable: GoodsRow[] = [
  { ...goods('frame', 'cat', '猫耳夜行', 128), isNew: true },
  { ...goods('frame', 'stars', '闪耀星光', 98), isHot: true },
  goods('frame', 'crown', 'K歌之王', 150, true),
  goods('frame', 'bow', '甜心', 68),
  goods('frame', 'leaves', '羽浮尘', 60, true),
  goods('frame', 'sun', '金色印记', 0),
  goods('frame', 'phones', '深夜电台', 88),
  goods('frame', 'rabbit', '玉兔', 78),
  goods('frame', 'imp', '小恶魔', 108),
  { ...goods('frame', 'moon', '弯弯月', 58), moves: true },
  goods('frame', 'cloud', '雨过天晴', 66),
  goods('frame', 'blossom', '樱花落', 72),
  { ...goods('frame', 'blaze', '烈焰', 118, true), moves: true },
  goods('frame', 'wings', '天使', 138),
  goods('frame', 'deer', '林间小鹿', 82),
  { ...goods('room', 'forest', '萤火森林', 88), isHot: true },
  goods('room', 'castle', '公爵城堡', 128),
  goods('room', 'festival', '气球节', 98, true),
  goods('room', 'mountains', '雪山脚下', 88),
  { ...goods('room', 'desert', '沙漠古城', 108), isNew: true },
  goods('entrance', 'rocket', '火箭登场', 68),
  goods('entrance', 'raven', '渡鸦信使', 58),
  goods('entrance', 'royal', '王者驾到', 108, true),
  goods('effect', 'rocket', '流星火箭', 128),
  goods('effect', 'ravens', '群鸦过境', 98),
  { ...goods('effect', 'moonrise', '满月升起', 168, true), fullScreen: true },
  goods('speak', 'stars', '星光声波', 48),
  goods('speak', 'hearts', '心动声波', 48),
  { ...goods('card', 'time', '加时卡', 0), prices: [180, 180, 180], isNew: true },
  // What families find in their boxes
  goods('frame', 'pro', '职业玩家', 0),
  goods('speak', 'sun', '曜日', 0),
  goods('speak', 'pink', '粉色悦动', 0),
  goods('speak', 'sea', '缤纷海洋', 0),
  goods('entrance', 'panda', '竹间萌客', 0),
  goods('entrance', 'tiger', '萌虎登场', 0),
  goods('entrance', 'signal', '心动信号', 0),
  goods('entrance', 'snow', '冰雪城堡', 0),
  goods('entrance', 'cherry', '樱序初绽', 0),
  goods('entrance', 'letter', '花笺漫卷', 0),
  goods('effect', 'piglet', '小飞猪', 0),
  goods('effect', 'roses', '玫瑰花船', 0),
  goods('effect', 'pumpkin', '南瓜花车', 0),
]
