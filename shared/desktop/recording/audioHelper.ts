/**
 * The audio helper is a program of its own that hears what the app can't. It runs in one of three ways, named by its
 * first argument, and ends with its input:
 *
 * - "probe" prints an object: `ok`, `supportsSystemAudio`, `supportsNativeCapture`, and `error`.
 * - "capture" with `CaptureOptions` writes sound to its output, and events as lines of JSON to its error stream. One that
 *   `FOLLOWS_CHOICE` reads the name of another microphone, or null, as a line of JSON from its input.
 * - "microphones" prints a `MicrophoneReport` as a line whenever something has changed, or `MICROPHONES_UNSUPPORTED`.
 */
export type AudioHelperMode = "probe" | "capture" | "microphones"

/** The second argument, as JSON. */
export interface CaptureOptions {
  /** Null for the system's own choice. */
  readonly micDeviceName: string | null
  readonly systemAudio: boolean
  /** False in the middle of a recording: the others are heard without it, and it is as soon as it is there. */
  readonly needsMicrophone: boolean
}

/** Something that the helper tells while it captures. */
export interface HelperEvent {
  /**
   * "started" once it listens, "device" when it listens to another microphone, "waiting" again and again while nothing
   * can be heard at all, "error" before it gives up.
   */
  readonly type: string
  readonly code?: string
  readonly message?: string
  readonly device?: string
}

/** The `code` of a "started" after which the microphone changes without a new start, and nobody misses a syllable. */
export const FOLLOWS_CHOICE = "follows_choice"

/** The `code` of an "error" without which the other side could still be heard. */
export const MICROPHONE_UNAVAILABLE = "microphone_unavailable"

/** A program that listens to a microphone. */
export interface MicApp {
  readonly identifier?: string
  readonly name?: string
  /** Where it is installed: on macOS its bundle, on Windows its program. */
  readonly path?: string
  readonly inputDevices?: readonly string[]
}

export interface MicrophoneReport {
  readonly apps: readonly MicApp[]
  /** All that are plugged in, by the names that people know them by. */
  readonly microphones: readonly string[]
}

/** The line of a helper whose system doesn't tell which programs listen. */
export const MICROPHONES_UNSUPPORTED = "unsupported"

/** A piece of sound, of 16 bits a sample, as `SAMPLE_RATE` says. */
export interface AudioRecord {
  readonly stream: "mic" | "system"
  /** When its first sample was heard: the milliseconds of `process.hrtime`, which all processes share. */
  readonly capturedAt: number
  readonly pcm: Uint8Array
}

const streams = ["mic", "system"] as const
/** The stream's number, the length in bytes, and the time. */
const HEADER_BYTES = 16
/** Half a minute. Whatever claims to be longer is no sound. */
const MAX_RECORD_BYTES = 1_000_000

export function encodeAudioRecords(records: readonly AudioRecord[]): Uint8Array {
  const length = records.reduce((sum, { pcm }) => sum + HEADER_BYTES + pcm.length, 0)
  const bytes = new Uint8Array(length)
  const view = new DataView(bytes.buffer)
  let offset = 0
  for (const { stream, capturedAt, pcm } of records) {
    view.setUint32(offset, streams.indexOf(stream), true)
    view.setUint32(offset + 4, pcm.length, true)
    view.setFloat64(offset + 8, capturedAt, true)
    bytes.set(pcm, offset + HEADER_BYTES)
    offset += HEADER_BYTES + pcm.length
  }
  return bytes
}

/** Takes the helper's output in pieces of any size. Throws when that is something else. */
export function createAudioRecordReader(
  onRecord: (record: AudioRecord) => void
): (piece: Uint8Array) => void {
  let pending = new Uint8Array()
  return (piece) => {
    const bytes = pending.length === 0 ? piece : join(pending, piece)
    const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
    let offset = 0
    while (bytes.length - offset >= HEADER_BYTES) {
      const stream = streams[view.getUint32(offset, true)]
      const length = view.getUint32(offset + 4, true)
      if (!stream || length > MAX_RECORD_BYTES) throw new Error("The audio helper sent no sound")
      const end = offset + HEADER_BYTES + length
      if (end > bytes.length) break
      const capturedAt = view.getFloat64(offset + 8, true)
      onRecord({ stream, capturedAt, pcm: bytes.slice(offset + HEADER_BYTES, end) })
      offset = end
    }
    pending = bytes.slice(offset)
  }
}

function join(first: Uint8Array, second: Uint8Array): Uint8Array {
  const joined = new Uint8Array(first.length + second.length)
  joined.set(first)
  joined.set(second, first.length)
  return joined
}
