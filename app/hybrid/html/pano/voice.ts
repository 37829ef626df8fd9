import type { VoiceEngine } from '@/platform/voice'
import { createEngine } from '@/platform/voice/engine'

/** A page without a face: whoever embeds it speaks in a voice channel through these functions. */

interface User {
  userId: number
  audioStatus: 'started' | 'stopped'
}

interface Invitation {
  appId: string
  /** From the service, for the person who is signed in. */
  token: string
  channel: string
  userName: string
}

let rtcEngine: VoiceEngine | undefined
const Pano = { users: {} as Record<string, User> }

function updateRoster() {
  console.log(
    Object.values(Pano.users)
      .map(({ userId, audioStatus }) => `ID: ${userId}\nAudio: ${audioStatus}\n`)
      .join('\n'),
  )
}

/** Nothing tells of people but their voices, once a second. */
function onVolumes(_own: number, others: Record<number, number>) {
  const before = JSON.stringify(Pano.users)
  Pano.users = Object.fromEntries(
    Object.entries(others).map(([id, volume]) => [id, { userId: Number(id), audioStatus: volume ? 'started' : 'stopped' }]),
  )
  if (JSON.stringify(Pano.users) !== before) updateRoster()
}

function leaveChannel() {
  rtcEngine?.leaveChannel()
  Pano.users = {}
}

async function joinChannel({ appId, token, channel, userName }: Invitation) {
  if (!appId || !token || !channel || !userName) return alert('请填写必要参数！')
  rtcEngine ??= createEngine()
  if (!rtcEngine) return alert('这个浏览器不支持语音聊天')
  rtcEngine.listen({ onVolumes })
  // A token opens the channel once: whoever is lost for good has to be invited again.
  const tokens = [token]
  if (!(await rtcEngine.joinChannel(async () => tokens.pop()))) console.log('join failed')
}

const devices = async (kind: MediaDeviceKind) =>
  console.log((await navigator.mediaDevices.enumerateDevices()).filter((device) => device.kind === kind))
const speak = (enabled: boolean) => rtcEngine?.enableLocalAudio(enabled)

Object.assign(globalThis, {
  Pano,
  joinChannel,
  leaveChannel,
  getMics: () => devices('audioinput'),
  pano_getSpeakers: () => devices('audiooutput'),
  startAudio: () => speak(true),
  unmuteMic: () => speak(true),
  stopAudio: () => speak(false),
  muteMic: () => speak(false),
})
