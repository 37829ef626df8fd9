import { execFileSync } from 'node:child_process'
import { readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { loudest, loudness } from './loudness.ts'
import { type Signal, RATE } from './signal.ts'

const ffmpeg = (input: Uint8Array, options: string[]) =>
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...options], { input, maxBuffer: 2 ** 27 })

const RAW = ['-f', 'f32le', '-ar', String(RATE), '-ac', '1']
const MP3 = ['-c:a', 'libmp3lame', '-ar', '16000', '-q:a', '9.5', '-map_metadata', '-1', '-id3v2_version', '0']

/**
 * Packs a signal as MP3, which every browser plays whatever the file is called. It is written to a real file:
 * only there can the encoder go back and note its own delay, which players then cut, so that loops close.
 */
export function pack(signal: Signal): Buffer {
  const path = join(tmpdir(), `sound-${process.pid}.mp3`)
  ffmpeg(new Uint8Array(signal.buffer, signal.byteOffset, signal.byteLength), [...RAW, '-i', 'pipe:0', ...MP3, path])
  const file = readFileSync(path)
  rmSync(path)
  return file
}

export interface Measures {
  seconds: number
  /** Loudest sample in dB below full. */
  peak: number
  lufs: number
  /** Silence before and after, in seconds. */
  before: number
  after: number
}

const audible = (sample: number) => Math.abs(sample) > 0.003

/** Measures a packed sound as a player will hear it. */
export function measure(file: Uint8Array): Measures {
  const bytes = ffmpeg(file, ['-i', 'pipe:0', ...RAW, 'pipe:1'])
  const signal = new Float32Array(bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.byteLength))
  return {
    seconds: signal.length / RATE,
    peak: 20 * Math.log10(loudest(signal)),
    lufs: loudness(signal),
    before: signal.findIndex(audible) / RATE,
    after: (signal.length - 1 - signal.findLastIndex(audible)) / RATE,
  }
}
