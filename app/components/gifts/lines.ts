import * as API from '@/api'
import { useFeed } from '@/store/feed'
import { useMyGame } from '@/store/my_game'
import { serverSeconds } from '@/utils/clock'
import type { Purchase } from '../../../protocol/records'
import type { ApiReply } from '../../../protocol/replies'

/** How many comments of a game are free. */
const FREE = 10

const freeDanmuCount = () => {
  const { gameId, gameStorageInfo } = useMyGame()
  return gameStorageInfo[`${gameId}`]?.freeDanmuCount ?? FREE
}

interface Line {
  title: string
  placeholder(): string
  send(line: { gId: number; content: string; localMId: number; timestamp: number } & Purchase): Promise<ApiReply>
  /** After a line was said. */
  said?(): void
}

/** What can be written to the whole room: a line in the game's record, or a comment that flies by. */
export const lines: Record<'chatInput' | 'danmuInput', Line> = {
  chatInput: { title: '公聊', placeholder: () => '请输入文字', send: API.game.sendProcess },
  danmuInput: {
    title: '弹幕',
    placeholder: () => (freeDanmuCount() > 0 ? `请输入文字(本局剩余免费次数${freeDanmuCount()}次)` : '付费弹幕20蓝钻/条'),
    send: API.game.sendDanMu,
    said() {
      const store = useMyGame()
      store.setGameStorageInfo({ [`${store.gameId}`]: { freeDanmuCount: Math.max(0, freeDanmuCount() - 1) } })
    },
  },
}

export const lineNow = () => {
  return { gId: useMyGame().gameId, localMId: useFeed().lastMsgId, timestamp: serverSeconds() }
}
