/** Speech without the room around it. One channel is enough for a voice. */
const speech: MediaTrackConstraints = { echoCancellation: true, noiseSuppression: true, autoGainControl: true, channelCount: 1 }

/**
 * The open microphone, or none: a closed one is given back to the system, which then shows that nobody records.
 * `onChange` gets its track whenever that changes; `onLost` tells that the system took it away for good.
 */
export function createMicrophone(onChange: (track?: MediaStreamTrack) => void, onLost: () => void) {
  let track: MediaStreamTrack | undefined
  /** Each opening and closing is a new wish; an answer to an earlier one comes too late. */
  let wish = 0

  function give(next?: MediaStreamTrack) {
    track?.stop()
    track = next
    onChange(next)
  }

  async function open() {
    const own = ++wish
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: speech })
      const fresh = stream.getAudioTracks()[0]!
      if (own !== wish) return fresh.stop()
      // It ends by itself when a headset is unplugged: then the phone's own one takes over.
      fresh.addEventListener('ended', () => void open().catch(onLost))
      give(fresh)
    } catch (error) {
      if (own !== wish) return
      give()
      throw error
    }
  }

  return {
    open,
    close() {
      wish++
      if (track) give()
    },
    get track() {
      return track
    },
  }
}
