import { hearTalk } from '@/components/chat/talks'
import { toast } from '@/components/kit/toast'
import { storage } from '@/platform/storage'
import { socket } from '@/socket'
import { useActivity } from '@/store/activity'
import { useDialogue } from '@/store/dialogue'
import { useGame } from '@/store/game'
import { useModalManager } from '@/store/modal_manager'
import { useNotification } from '@/store/notification'
import { useUser } from '@/store/user'
import { pause } from '@/utils/time'
import { code as replyCode } from '../../protocol/replies'
import type { LoginNotice, SocketEnvelope, SocketEvent, SocketEvents } from '../../protocol/socket'
import { tellOutside } from './outside'

/** Which popup greets the player after signing in. */
const greetings = { 2: 'initialTopUp', 3: 'groupoid', 6: 'gloryBattlePass', 7: 'newbieJoinGroup' } as const

function greet(notices: LoginNotice[]) {
  const [first] = notices
  if (first?.notice_type === 8) useModalManager().greet('signInReward', first.notice_data)
  else if (first && greetings[first.notice_type]) useModalManager().greet(greetings[first.notice_type], notices)
}

const percent = (done: number, all: number) => (done < all ? Math.round((done / all) * 100) % 100 : 0)

const refreshFamily = async () => (await import('@/components/family/useFamilyRefresh')).useFamilyRefresh()()

/** What each notice of the service changes in the app. */
const effects: { [Event in SocketEvent]?: (content: SocketEvents[Event]) => unknown } = {
  event_talk: hearTalk,
  event_game_talk: async (heard) => (await import('@/rooms/parts/chat/heard')).hear(heard),
  BonusNotice: (prizes) => prizes.forEach((prize) => useUser().pushWinningPrizesList({ ...prize, rType: 'win' })),
  RegBonusNotice: (prizes) => prizes.forEach((prize) => useUser().pushWinningPrizesList({ ...prize, rType: 'reg' })),
  LoginNotice: greet,
  PushNotice: (notice) => useUser().setPushNoticeConetnt(notice),
  MedalNotice: (medals) => medals.forEach((medal) => useGame().pushWaitMedalArr(medal)),
  levelUpgradeNotice: (notice) => useModalManager().SET_CONTAINER_LEVE_UPGRADE_NOTICE(notice),
  activityBonusNotice: (notice) => useActivity().push_activity_bonus_notice(notice),
  uploadPercent: ({ successCount, totalCount }) => useActivity().set_json_upload_percent(percent(successCount, totalCount)),
  redDotEvent: (data) => useNotification().updateRedDotEvent({ data }),
  Warning: ([warning]) => useModalManager().showModal({ modalName: 'importantNotice', data: warning }),
  room: async (changes) => (await import('@/store/my_game')).useMyGame().hearChanges(changes),
  // The popup waits for the home page; the family's own page, if it is open, is the player's at once.
  joinFamilySuccess: ([family]) => {
    useModalManager().showModal({ modalName: 'joinFamily', data: family })
    return refreshFamily()
  },
  family: refreshFamily,
  inviteFamilyNotice: ([family]) => useModalManager().showModal({ modalName: 'inviteFamilyNotice', data: family }),
}

/** Does what a notice asks for. One that can't be read fails alone. */
export async function receive({ event, code, content, young_limit }: SocketEnvelope) {
  if (event === 'loginout') return void signedOut((content as SocketEvents['loginout']).lost ? LOST : '您的账号已经在别的设备上登录')
  // The profile may still be on its way when the first notices arrive.
  if (!storage.get('uid')) return
  if (young_limit === 0) {
    useDialogue().setYoung(false)
    useDialogue().setChenmiShow(true)
  }
  if (code !== replyCode.ok || content === 'ping') return
  await (effects[event] as ((content: unknown) => unknown) | undefined)?.(content)
  tellOutside(event, content)
}

/** Time to read why, before everything is cleared. */
const READ = 1500

export async function leave() {
  await pause(READ)
  await (await import('@/session')).endSession()
}

const LOST = '登录已失效，请重新登录'
let leaving = false

/** The service no longer knows who this is. Many calls may hear so at once; the player is told once. */
export async function signedOut(why = LOST) {
  if (leaving) return
  leaving = true
  socket.close()
  toast(why)
  await leave().finally(() => (leaving = false))
}
