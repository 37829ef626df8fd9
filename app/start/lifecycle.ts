import { watch } from 'vue'
import { newcomer } from '@/api/newcomer'
import { statistics } from '@/api/statistics'
import { open, topPage } from '@/navigation'
import { shell } from '@/platform/app'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { HOME } from '@/routes'
import { useGame } from '@/store/game'
import { useDoor } from '@/store/door'
import { beginning } from './beginning'
import { readLink } from './links'

/** In the first week, tells once a day that a new player came back. */
function reportNewcomer() {
  if (!storage.get('firstCidTime')) return storage.set('firstCidTime', Date.now())
  const { day = 0, about } = newcomer() ?? {}
  const today = new Date().toDateString()
  if (day < 2 || storage.get('lastRecordDate') === today) return
  storage.set('lastRecordDate', today)
  void statistics.submit('新用户-打开App', { ...about, openAppTime: Date.now() })
}

/** The links that were followed last. They belong to the phone: the next player must not follow them again. */
const followed = { room: 0, page: 0 }

/** A stranger signs in first, a new player completes the profile. What a link asks for waits until then. */
const isReady = () => beginning() === HOME

/** It opens above home. */
function openPage(page: string) {
  if (isReady()) return void open(page)
  const stop = watch(topPage, (top) => {
    if (top?.route.path !== HOME) return
    stop()
    void open(page)
  })
}

/** Does what the link that opened the app asks for, once. */
function followLink() {
  const link = readLink(shell.launchText())
  if (!link) return
  const { t } = link
  if ('roomId' in link) {
    const door = useDoor()
    const isNew = t && t !== followed.room
    // Whoever only left to read the code for signing in still wants to go there.
    if (!isNew && !isReady()) return
    door.setAppOpenZoomId(isNew ? link.roomId : 0)
    followed.room = t ?? followed.room
    // On a slow phone, home has asked before this was read.
    if (door.appOpenZoomId && isReady()) door.checkStartGame()
  } else if (!t || t !== followed.page) {
    followed.page = t ?? followed.page
    openPage(link.page)
  }
}

function show() {
  followLink()
  void useGame().reportMedals()
}

/** A room that was not joined is forgotten, unless nobody could join it yet. */
function hide() {
  if (isReady()) useDoor().setAppOpenZoomId(0)
}

/** Windows of one browser share what is stored: when somebody signs in or out in another one, this one begins anew. */
const shared = ({ key }: StorageEvent) => (key === 'uid' || key === null) && location.reload()

export function launch() {
  addEventListener('storage', shared)
  reportNewcomer()
  device.onVisible((visible) => (visible ? show() : hide()))
  show()
}
