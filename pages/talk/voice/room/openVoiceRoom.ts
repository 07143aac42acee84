import {
  createLocalAudioTrack,
  Room,
  RoomEvent,
  setLogLevel,
  Track,
  TrackEvent,
  type LocalAudioTrack,
  type RemoteTrack
} from "livekit-client"
import { MicrophoneUnavailable } from "./MicrophoneUnavailable.ts"
import type { TrackReference } from "./trackReferenceToMediaStream.ts"

/** So long a room may be away before the microphone closes. */
const PATIENCE_MS = 10_000

export interface RoomState {
  readonly status: "connecting" | "open" | "reconnecting"
  /** The person's voice, and the agent's. */
  readonly own: TrackReference | null
  readonly agent: TrackReference | null
}

export interface DataMessage {
  readonly topic: string | undefined
  readonly payload: Uint8Array
}

export interface VoiceRoom {
  readonly onData: (listener: (message: DataMessage) => void) => () => void
  /** Whoever doesn't listen has closed the microphone. */
  readonly setListening: (isListening: boolean) => Promise<void>
}

export interface OpenVoiceRoomOptions {
  readonly url: string
  readonly token: string
  /** Ends it: nobody listens any more. */
  readonly signal: AbortSignal
  readonly onChange: (change: Partial<RoomState>) => void
  readonly onLost: () => void
}

// What matters of it comes back as a failure.
setLogLevel("silent")

/** Enters a room, and lets it hear the microphone. */
export async function openVoiceRoom(options: OpenVoiceRoomOptions): Promise<VoiceRoom> {
  const { url, token, signal, onChange, onLost } = options
  const room = new Room({
    disconnectOnPageLeave: true,
    // The way in that rooms of every age know.
    singlePeerConnection: false
  })
  let microphone: LocalAudioTrack | null = null
  let isOpen = false
  let patience: ReturnType<typeof setTimeout> | undefined
  const close = (): void => {
    clearTimeout(patience)
    microphone?.stop()
    void room.disconnect()
  }
  signal.addEventListener("abort", close, { once: true })

  const lose = (): void => {
    if (!isOpen || signal.aborted) return
    close()
    onLost()
  }
  const wait = (): void => {
    patience ??= setTimeout(lose, PATIENCE_MS)
    onChange({ status: "reconnecting" })
  }
  const play = (track: RemoteTrack): void => {
    if (track.kind !== Track.Kind.Audio) return
    track.attach()
    onChange({ agent: { publication: { track } } })
  }
  room
    .on(RoomEvent.TrackSubscribed, play)
    .on(RoomEvent.TrackUnsubscribed, (track) => void track.detach())
    .on(RoomEvent.SignalReconnecting, wait)
    .on(RoomEvent.Reconnecting, wait)
    .on(RoomEvent.Reconnected, () => {
      clearTimeout(patience)
      patience = undefined
      onChange({ status: "open" })
    })
    .on(RoomEvent.Disconnected, lose)

  try {
    // A server that asks who is there, as some do, is answered only by a plain request.
    await room.prepareConnection(url)
    await room.connect(url, token)
    signal.throwIfAborted()
    microphone = await openMicrophone()
    signal.throwIfAborted()
    await room.localParticipant.publishTrack(microphone, {
      source: Track.Source.Microphone,
      stopMicTrackOnMute: true
    })
    signal.throwIfAborted()
  } catch (error) {
    close()
    throw error
  }
  isOpen = true
  const opened = microphone
  const showOwn = (): void => onChange({ own: { publication: { track: opened } } })
  showOwn()
  // After a pause, with another device or in another room, it is a new one.
  opened.on(TrackEvent.Restarted, showOwn)
  onChange({ status: "open" })
  return {
    onData(listener) {
      const hear = (payload: Uint8Array, _: unknown, __: unknown, topic?: string): void =>
        listener({ topic, payload })
      room.on(RoomEvent.DataReceived, hear)
      return () => void room.off(RoomEvent.DataReceived, hear)
    },
    async setListening(isListening) {
      await (isListening ? opened.unmute() : opened.mute())
    }
  }
}

async function openMicrophone(): Promise<LocalAudioTrack> {
  try {
    return await createLocalAudioTrack()
  } catch (cause) {
    throw new MicrophoneUnavailable("The microphone can't be opened", { cause })
  }
}
