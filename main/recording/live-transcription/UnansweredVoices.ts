import {
  type DesktopAudioChannel,
  FRAME_DURATION_MS
} from "#shared/records/meetings/audioChannels.ts"

/** So much speech and not a word of it: the last ones take a moment. */
const UNANSWERED_MS = 30_000
/** Keys and doors are as loud as speech, but rare: of what was heard, each quiet moment takes back this share of its length. */
const QUIET_SHARE = 0.2
/** Nobody understands what is quieter. */
const MIN_VOICE_RMS = 0.003
/** Fans and streets sound on evenly, and speech has pauses in which they are heard alone. */
const VOICE_TO_ROOM_RATIO = 3
/** By the frame: a room that has become louder is known again after some seconds. */
const ROOM_RISE = 1.02

/** Hears whether people speak while the service writes nothing down. */
export class UnansweredVoices {
  /** How loud each side is when nobody speaks. */
  readonly #roomRms: Record<DesktopAudioChannel, number> = { audio_in: 1, audio_out: 1 }
  #spokenMs = 0
  #firstHeardAtMs = 0

  /** Since when, in milliseconds since 1970. Null while words arrive or nobody speaks. */
  get sinceMs(): number | null {
    return this.#spokenMs < UNANSWERED_MS ? null : this.#firstHeardAtMs
  }

  hear(channel: DesktopAudioChannel, rms: number): void {
    const roomRms = Math.max(
      Math.min(rms, this.#roomRms[channel] * ROOM_RISE),
      MIN_VOICE_RMS / VOICE_TO_ROOM_RATIO
    )
    this.#roomRms[channel] = roomRms
    if (rms < roomRms * VOICE_TO_ROOM_RATIO) {
      this.#spokenMs = Math.max(0, this.#spokenMs - QUIET_SHARE * FRAME_DURATION_MS)
      return
    }
    if (this.#spokenMs === 0) this.#firstHeardAtMs = Date.now()
    this.#spokenMs += FRAME_DURATION_MS
  }

  /** Words have arrived. Tells whether they were missed. */
  answer(): boolean {
    const wasMissed = this.sinceMs !== null
    this.#spokenMs = 0
    return wasMissed
  }
}
