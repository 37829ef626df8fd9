import { shallowRef } from 'vue'
import type { Heartbeat, SocketEnvelope } from '../protocol/socket'
import { alert } from './components/kit/dialogs'
import { config } from './config'
import { device } from './platform/device'
import { createLine } from './platform/line'
import { storage } from './platform/storage'

/** What the notices do is fetched with the first connection, so that it costs the first page nothing. */
const notices = (use: (effects: typeof import('./start/notices')) => unknown) =>
  import('./start/notices').then(use).catch((error) => console.warn('A notice was lost:', error))

/** Whether the service can be reached, as far as the phone knows. */
export const connected = shallowRef(device.online())

const heartbeat = (): Heartbeat => ({ type: 'heart', msg: '心跳检测', event: 'heartbeat', content: 'ping', deviceId: device.id() })

/** The app-wide line to the service: notices for the signed-in player. Rooms have their own ways. */
export const socket = createLine<SocketEnvelope>({
  address() {
    const uId = storage.get<string>('uid')
    return uId && `${config.ws}?${new URLSearchParams({ uId, appSource: String(config.appSource) })}`
  },
  heartbeat: () => JSON.stringify(heartbeat()),
  onOpen: () => void notices(({ refreshTalks }) => refreshTalks()),
  onStanding: (stands) => (connected.value = stands),
  onNotice: (notice) => void notices(({ receive }) => receive(notice)),
  onNobody: () => void notices(({ leave }) => leave()),
  onRefused: () => void alert({ title: '提示', text: '长连接初始化失败，部分功能可能出现异常，请检查网络后，重新启动程序。' }),
})

device.onNetwork((online) => {
  if (online) socket.check()
  else connected.value = false
})
device.onVisible((visible) => visible && socket.check())
