import { audio, useAudio } from '../sound'

/** Looks often enough to catch a word, and tells seldom enough to cost nothing. */
const LOOK = 200
const REPORT = 1000

/** Below this (from 0 to 1) it is a room's noise, not a voice. */
const QUIET = 0.008

/** Ears hear ratios: half of the scale is a quarter of the power. */
const volumeOf = (level: number) => (level < QUIET ? 0 : Math.round(255 * Math.sqrt(Math.min(1, level))))

/** Measures the own microphone. */
export function createMeter(track: MediaStreamTrack) {
  const source = new MediaStreamAudioSourceNode(audio(), { mediaStream: new MediaStream([track]) })
  const analyser = new AnalyserNode(audio(), { fftSize: 1024 })
  source.connect(analyser)
  const rest = useAudio()
  const wave = new Float32Array(analyser.fftSize)
  return {
    level() {
      analyser.getFloatTimeDomainData(wave)
      return wave.reduce((loudest, sample) => Math.max(loudest, Math.abs(sample)), 0)
    },
    close() {
      source.disconnect()
      rest()
    },
  }
}

/** Reports the loudest moment of each second, for each voice by its number. Answers how to end it. */
export function watchLevels(voices: () => Iterable<[number, { level(): number }]>, report: (volumes: Record<number, number>) => void) {
  let loudest: Record<number, number> = {}
  const looking = setInterval(() => {
    for (const [id, voice] of voices()) loudest[id] = Math.max(loudest[id] ?? 0, volumeOf(voice.level()))
  }, LOOK)
  const reporting = setInterval(() => {
    report(loudest)
    loudest = {}
  }, REPORT)
  return () => {
    clearInterval(looking)
    clearInterval(reporting)
  }
}
