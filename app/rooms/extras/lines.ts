import * as API from '@/api'
import { useFeed } from '@/store/feed'
import { useMyGame } from '@/store/my_game'
import { serverSeconds } from '@/utils/clock'
import type { FreeComments } from '../../../protocol/endpoints/game'
import type { Purchase } from '../../../protocol/records'
import type { ApiReply } from '../../../protocol/replies'

/** How many comments of a game are free, until the service has said how many are left. */
const FREE = 10

const freeDanmuCount = () => {
  const { gameId, gameStorageInfo } = useMyGame()
  return gameStorageInfo[`${gameId}`]?.freeDanmuCount ?? FREE
}

interface Line {
  title: string
  placeholder(): string
  send(line: { gId: number; content: string; localMId: number; timestamp: number } & Purchase): Promise<ApiReply>
}

/** What can be written to the whole room: a line in the game's record, or a comment that flies by. */
export const lines: Record<'chatInput' | 'danmuInput', Line> = {
  chatInput: { title: '公聊', placeholder: () => '请输入文字', send: API.game.sendProcess },
  danmuInput: {
    title: '弹幕',
    placeholder: () => (freeDanmuCount() > 0 ? `请输入文字(本局剩余免费次数${freeDanmuCount()}次)` : '付费弹幕20蓝钻/条'),
    async send(line) {
      const reply = await API.game.sendDanMu({ ...line, free: freeDanmuCount() ? 1 : 0 })
      const { freeLeft } = { ...(reply.error.data as FreeComments | undefined), ...reply }
      if (freeLeft !== undefined) useMyGame().setGameStorageInfo({ [`${line.gId}`]: { freeDanmuCount: freeLeft } })
      return reply
    },
  },
}

export const lineNow = () => {
  return { gId: useMyGame().gameId, localMId: useFeed().lastMsgId, timestamp: serverSeconds() }
}
