/*
 * Keeps the state of one reading and steers the fetch and the player behind it. A start makes a
 * new Reading, and its identity guards what comes later: reports of a player change the state only
 * while their reading is the current one. Bytes go from the response into the player, whose
 * callbacks come back as changes of status. Stopping, failing and reaching the last sound all go
 * through #end, so each reading ends once. Changes of state and usage events go to separate
 * listeners.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import {
  getReadAloudUrl,
  SPEECH_SAMPLE_RATE,
  type ReadAloudRequest
} from "#shared/records/read-aloud/index.ts"
import type {
  StreamingAudioPlayer,
  StreamingAudioPlayerOptions
} from "./player/createStreamingAudioPlayer.ts"

export interface ReadAloudState {
  /** What is read. */
  readonly message: ReadAloudRequest
  /** While it is "loading", sound is on its way. */
  readonly status: "loading" | "playing" | "paused"
  readonly speed: number
}

/** What a usage event of a message is made of. */
export type StatusTransition = [
  eventName: TrackingEventName,
  properties: Readonly<Record<string, string | number>>
]
export type TransitionListener = (...transition: StatusTransition) => void

export interface ReadAloudServices {
  readonly fetch: typeof fetch
  /** Loads the player and its way to the loudspeakers, which few need. */
  readonly loadPlayer: () => Promise<
    (options: Omit<StreamingAudioPlayerOptions, "openOutput">) => StreamingAudioPlayer
  >
}

/**
 * Made anew for each start, so a late callback writes into its own reading and leaves the next one
 * alone.
 */
interface Reading {
  readonly onFailure: () => void
  readonly canceling: AbortController
  player?: StreamingAudioPlayer
  /**
   * The last position reported by the player. Events carry it rounded: 41.6 is told as 42.
   */
  seconds: number
  isStalling: boolean
}

/** Reads one answer at a time, while it arrives from the service. */
export class ReadAloud {
  readonly #services: ReadAloudServices
  readonly #listeners = new Listeners()
  readonly #transitionListeners = new Listeners<[...transition: StatusTransition]>()
  #state: ReadAloudState | null = null
  #reading: Reading | null = null
  /** Stays for the next answer. */
  #speed = 1

  constructor(services: ReadAloudServices) {
    this.#services = services
  }

  readonly subscribe = this.#listeners.subscribe

  /** Null while nothing is read. */
  readonly getState = (): ReadAloudState | null => this.#state

  /** Hears each start, pause and end, as an event to record. */
  handleStatusTransition(listener: TransitionListener): () => void {
    return this.#transitionListeners.subscribe(listener)
  }

  start(message: ReadAloudRequest, onFailure: () => void): void {
    // The former reading must end before the fields are replaced, so that its last event carries
    // its own message and seconds.
    this.stop()
    const canceling = new AbortController()
    const reading: Reading = { onFailure, canceling, seconds: 0, isStalling: false }
    this.#reading = reading
    this.#change({ message, status: "loading", speed: this.#speed })
    // #tell takes the message from the state, so it has to follow the change.
    this.#tell(TrackingEventName.READ_ALOUD_STARTED)
    // An abort by stop rejects as well. By then the reading is no longer the current one, so #end
    // does nothing and onFailure is not called.
    this.#read(message, reading).catch(() =>
      this.#end(reading, TrackingEventName.READ_ALOUD_FAILED)
    )
  }

  pause(): void {
    // Works while loading too. Without a player only the state is paused, and #read pauses the
    // player once there is one.
    if (!this.#state || this.#state.status === "paused") return
    this.#reading?.player?.setPaused(true)
    this.#change({ ...this.#state, status: "paused" })
    this.#tell(TrackingEventName.READ_ALOUD_PAUSED)
  }

  resume(): void {
    if (this.#state?.status !== "paused") return
    this.#reading?.player?.setPaused(false)
    // The next report says that sound comes out.
    this.#change({ ...this.#state, status: "loading" })
    this.#tell(TrackingEventName.READ_ALOUD_RESUMED)
  }

  setSpeed(speed: number): void {
    this.#speed = speed
    this.#reading?.player?.setSpeed(speed)
    if (this.#state) this.#change({ ...this.#state, speed })
  }

  stop(): void {
    if (this.#reading) this.#end(this.#reading, TrackingEventName.READ_ALOUD_STOPPED)
  }

  async #read(message: ReadAloudRequest, reading: Reading): Promise<void> {
    const { signal } = reading.canceling
    // The player's code and the sound are asked for together, so neither waits for the other.
    const [createPlayer, response] = await Promise.all([
      this.#services.loadPlayer(),
      this.#services.fetch(getReadAloudUrl(message), { signal })
    ])
    if (!response.ok || !response.body) throw new Error(`Not spoken: ${response.status}`)
    // A stop may come after the response but before the player's code. Without this check a player
    // would be made that #end could no longer reach.
    signal.throwIfAborted()
    const player = createPlayer({
      sampleRate: SPEECH_SAMPLE_RATE,
      speed: this.#speed,
      onPositionUpdate: (seconds) => {
        reading.seconds = seconds
        // A position alone does not end a stall, and a position of 0 is no sound yet.
        if (!reading.isStalling && seconds > 0) this.#showSound(reading, true)
      },
      onStalling: () => this.#showSound(reading, false),
      onReady: () => this.#showSound(reading, true),
      onEnded: () => this.#end(reading, TrackingEventName.READ_ALOUD_ENDED),
      onError: () => this.#end(reading, TrackingEventName.READ_ALOUD_FAILED)
    })
    reading.player = player
    // Has to come before the first append, or a reading paused during loading could be heard.
    if (this.#state?.status === "paused") player.setPaused(true)
    // This loop ends with the response, not with playback, which goes on until onEnded.
    for await (const bytes of response.body) player.append(bytes)
    // Whatever was missing is there now.
    reading.isStalling = false
    // The player reports no more stalls or readiness once it is finishing. With the stall cleared,
    // the next position above 0 turns loading back into playing.
    player.finish()
  }

  /**
   * A pause outlasts these reports: the stall is noted, but the status stays paused until resume.
   */
  #showSound(reading: Reading, isHeard: boolean): void {
    reading.isStalling = !isHeard
    const status = isHeard ? "playing" : "loading"
    const state = this.#state
    if (this.#reading !== reading || !state || state.status === "paused") return
    if (state.status !== status) this.#change({ ...state, status })
  }

  #end(reading: Reading, eventName: TrackingEventName): void {
    if (this.#reading !== reading) return
    // Told first, because the event needs the message and seconds that the next steps clear.
    this.#tell(eventName)
    // Cleared before the abort and the stop, so whatever they set off finds that its reading is
    // over.
    this.#reading = null
    reading.canceling.abort()
    reading.player?.stop()
    this.#change(null)
    // Comes last, when nothing is read any more, so the callback may start another reading.
    if (eventName === TrackingEventName.READ_ALOUD_FAILED) reading.onFailure()
  }

  #change(state: ReadAloudState | null): void {
    this.#state = state
    this.#listeners.tell()
  }

  #tell(eventName: TrackingEventName): void {
    if (!this.#state) return
    const { chatId, id, version } = this.#state.message
    const properties = {
      chat_id: chatId,
      message_id: id,
      message_version: version,
      seconds: Math.round(this.#reading?.seconds ?? 0)
    }
    this.#transitionListeners.tell(eventName, properties)
  }
}
