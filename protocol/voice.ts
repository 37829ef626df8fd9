/** The connection on which browsers arrange to speak to each other. The voices themselves never pass through the service. */

/** Somebody in a voice channel. */
export interface VoicePerson {
  /** The public number. */
  id: number
  /** Names this stay in the channel: who reloads the app comes as the same person to a new stay. Empty for whoever belongs here and hasn't come back since the service started again. */
  stay: string
  /** Whether the service lets the others hear this person. */
  speaks: boolean
}

/** A STUN or TURN server that helps browsers to find a way to each other. */
export interface VoiceServer {
  urls: string[]
  username?: string
  credential?: string
}

/** What one browser tells another about the way to it. */
export type VoiceSignal =
  | { description: { type: 'offer' | 'answer'; sdp: string } }
  | { candidate: { candidate: string; sdpMid: string | null; sdpMLineIndex: number | null } }
  /** The way was lost: whoever called is asked to call again. */
  | { lost: true }

export type FromPhone =
  | { event: 'heartbeat' }
  /** Takes a place in the channel that the token was given for; with a known `stay`, the same place again. */
  | { event: 'join'; token: string; stay: string }
  | { event: 'signal'; to: string; signal: VoiceSignal }

export type FromVoiceService =
  | { event: 'heartbeat' }
  /** The player, and everybody in the channel whom they hear or who hears them. */
  | { event: 'people'; people: VoicePerson[]; servers: VoiceServer[] }
  | { event: 'signal'; from: string; signal: VoiceSignal }
  /** The channel is not open to this person, or no longer. */
  | { event: 'refused' }
  /** The same player has come with another window, and speaks there now. */
  | { event: 'elsewhere' }
