import { watch } from 'vue'
import type { Heartbeat, SocketEnvelope } from '../protocol/socket'
import { alert } from './components/kit/dialogs'
import { config } from './config'
import { connected, heard, listening, reach } from './connection'
import { device } from './platform/device'
import { AGAIN, createLastingSocket } from './platform/lastingSocket'
import { storage } from './platform/storage'
import { pause } from './utils/time'

/** What the notices do is fetched with the first connection, so that it costs the first page nothing. */
const notices = (use: (effects: typeof import('./start/notices')) => unknown) =>
  import('./start/notices').then(use).catch((error) => console.warn('A notice was lost:', error))

const heartbeat = (): Heartbeat => ({ type: 'heart', msg: '心跳检测', event: 'heartbeat', content: 'ping', deviceId: device.id() })

const connection = createLastingSocket<SocketEnvelope>({
  address() {
    const uId = storage.get<string>('uid')
    return uId && `${config.ws}?${new URLSearchParams({ uId, appSource: String(config.appSource) })}`
  },
  heartbeat: () => JSON.stringify(heartbeat()),
  onOpen: () => void import('./components/chat/talks').then(({ refreshTalks }) => refreshTalks()).catch(() => {}),
  onStanding(stands) {
    listening.value = stands
    if (stands) heard()
    else void reach()
  },
  onNotice: (notice) => void notices(({ receive }) => receive(notice)),
  onNobody: () => void notices(({ leave }) => leave()),
  onRefused: () => void alert({ title: '提示', text: '长连接初始化失败，部分功能可能出现异常，请检查网络后，重新启动程序。' }),
})

let opening = 0

/** The app-wide connection to the service: notices for the signed-in player. Rooms have their own ways. */
export const socket = {
  /** Only who can take notices listens: any other would lose what is told once, and count as told. */
  async open() {
    const own = ++opening
    const isWanted = () => own === opening
    while (isWanted() && !(await import('./start/notices').catch(() => undefined))) await pause(AGAIN)
    if (isWanted()) connection.open()
  },
  close() {
    opening++
    connection.close()
  },
}

/** The network or the player may have come back: makes sure now instead of at the next turn. */
function check() {
  void reach()
  connection.check()
}
device.onNetwork(check)
device.onVisible((visible) => visible && check())
watch(connected, (stands) => stands && !listening.value && connection.check())
