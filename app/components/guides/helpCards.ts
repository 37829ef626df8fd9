import type { ArtName } from '@/components/art/Art.vue'

export interface Help {
  title: string
  parts: readonly { text: string; art?: ArtName; /** The table of all levels. */ levels?: true }[]
}

/** What the experience of a player is for, and where it comes from. */
export const experienceAndRank: Help = {
  title: '经验和等级',
  parts: [
    { text: '玩完一局就有经验，输赢都有，赢了更多。同桌的人越多，经验也越多。', art: 'cup' },
    { text: '战力一共18级，每级都有自己的称号。点“我的”页里的战力，可以看到每一级的奖励。', levels: true },
  ],
}

/** Where diamonds come from and go to, and how charm grows. */
export const deamondsAndGlanmour: Help = {
  title: '钻石和魅力',
  parts: [
    { text: '完成每日任务和成长任务，就能得到钻石和魅力。', art: 'chest' },
    { text: '游戏里送礼物、发弹幕要用钻石。不够的时候会带你去充值，点余额也可以。', art: 'gift' },
    { text: '不在游戏里，也能在聊天里送礼物。每收到一份礼物，魅力都会上涨。', art: 'chat' },
    { text: '钻石可以在游戏里买，也可以在“我的”页点钻石购买。有活动时，充值还有额外奖励。', art: 'diamond' },
  ],
}
