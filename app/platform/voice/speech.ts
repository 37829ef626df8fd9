/** Half of what a phone call needs, and a word now and then instead of a stream while somebody is silent. */
const BITRATE = 24_000
const silenceIsFree = `usedtx=1;maxaveragebitrate=${BITRATE}`

/**
 * What the other side writes about Opus is what this side sends by: put into their description, it makes speech cheap.
 * A room of thirteen then needs some 300 kbit/s from whoever speaks, and next to nothing from the others.
 */
export function asSpeech(sdp: string) {
  const opus = /^a=rtpmap:(\d+) opus\//im.exec(sdp)?.[1]
  return opus ? sdp.replace(`a=fmtp:${opus} `, `a=fmtp:${opus} ${silenceIsFree};`) : sdp
}
