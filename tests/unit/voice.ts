import type { VoiceEngine, VoiceListener } from '../../app/platform/voice'

/** A voice engine for tests: it does nothing but remember what it was told, and says what the test has it say. */
export function createFake() {
  const fake = {
    /** How the next try to enter a channel goes. */
    works: Promise.resolve(true),
    microphoneWorks: true,

    inChannel: false,
    recording: false,
    /** Everybody, or single players by number. */
    muted: {} as Record<number | 'all', boolean>,
    volume: 100,
    volumes: {} as Record<number, number>,
    listener: {} as Partial<VoiceListener>,
  }
  const engine: VoiceEngine = {
    async joinChannel(token) {
      engine.leaveChannel()
      await token()
      fake.inChannel = true
      return fake.works
    },
    leaveChannel: () => void Object.assign(fake, { inChannel: false, recording: false, volumes: {} }),
    async enableLocalAudio(enabled) {
      fake.recording = enabled && fake.microphoneWorks
      if (enabled && !fake.microphoneWorks) throw new Error('No microphone')
    },
    muteAllRemoteAudioStreams: (muted) => void (fake.muted = { all: muted }),
    muteRemoteAudioStream: (uid, muted) => void (fake.muted[uid] = muted),
    adjustPlaybackSignalVolume: (volume) => void (fake.volume = volume),
    adjustUserPlaybackSignalVolume: (uid, volume) => void (fake.volumes[uid] = volume),
    listen: (listener) => void (fake.listener = listener),
  }
  return Object.assign(fake, { engine })
}
