/** Speaking with each other. Players are known by their public number; volumes go from 0 to 100. */
export interface VoiceEngine {
  /**
   * Enters a channel, silent, and stays there until `leaveChannel`, through lost networks and a service that starts
   * again: each way in takes a fresh token. Answers whether the first try worked; the next ones follow by themselves.
   */
  joinChannel(token: () => Promise<string | undefined>): Promise<boolean>
  /** Also closes the microphone, and forgets the volumes of single players. */
  leaveChannel(): void
  /** Opens or closes the microphone; closed, it is off for the system as well. Fails when the system gives none. */
  enableLocalAudio(enabled: boolean): Promise<void>

  /** Everybody, those who come later included. */
  muteAllRemoteAudioStreams(muted: boolean): void
  muteRemoteAudioStream(uid: number, muted: boolean): void
  adjustPlaybackSignalVolume(volume: number): void
  adjustUserPlaybackSignalVolume(uid: number, volume: number): void

  /** Takes the place of the listener before. */
  listen(listener: Partial<VoiceListener>): void
}

export interface VoiceListener {
  /** Once a second: how loudly everybody in the channel speaks, from 0 (silent) to 255. */
  onVolumes(own: number, others: Record<number, number>): void
  /** The system took the open microphone away. */
  onMicrophoneLost(): void
  /** The player speaks from another window now, and this one is out of the channel. */
  onElsewhere(): void
}
