/*
 * Runs an Opus encoder that lives in the memory of a WebAssembly library, where everything is
 * reached by numeric pointers. A frame is checked for its size, copied into the input buffer
 * there, encoded into the packet buffer, and copied out again as a packet. Whole-number and float
 * samples take the same path once the latter are converted. Nothing there is freed by garbage
 * collection, so the owner has to call destroy at the end.
 */
import type { OpusLibrary } from "./OpusLibrary.ts"

/** By the library's own names: what can be set to a whole number. */
const ENCODER_INTEGER_CTL_REQUESTS: ReadonlySet<number> = new Set([
  4000, 4002, 4004, 4006, 4008, 4010, 4012, 4014, 4016, 4020, 4022, 4024, 4036, 4040, 4042, 4046
])
export const SET_BITRATE = 4002
export const SET_COMPLEXITY = 4010
const GET_LOOKAHEAD = 4027

const ALLOWED_FRAME_DURATIONS_MS = [2.5, 5, 10, 20, 40, 60]
const DEFAULT_MAX_PACKET_BYTES = 4000
const MAX_I32 = 2 ** 31 - 1
const BYTES_PER_SAMPLE = 2

export interface EncoderShape {
  readonly sampleRate: number
  readonly channels: number
  readonly application: number
  /** Samples a channel in one frame. */
  readonly frameSize: number
}

export interface EncodeOptions {
  readonly frameSize?: number
  readonly maxPacketBytes?: number
}

/** Makes packets of frames. Its two buffers stay, so that a frame costs no more memory than its packet. */
export class WasmOpusEncoder {
  readonly #library: OpusLibrary
  readonly #shape: EncoderShape
  /**
   * A pointer of 0 means that there is no buffer yet; the first frame claims it.
   */
  readonly #input = { pointer: 0, size: 0 }
  readonly #packet = { pointer: 0, size: 0 }
  #encoder: number

  constructor(library: OpusLibrary, shape: EncoderShape) {
    const { sampleRate, channels, application, frameSize } = shape
    validateFrameSizeForDurations(frameSize, sampleRate, "frameSize", ALLOWED_FRAME_DURATIONS_MS)
    this.#library = library
    this.#shape = shape
    this.#encoder = library.calls.malloc(library.calls.opus_encoder_get_size(channels))
    try {
      library.check(
        "create",
        library.calls.opus_encoder_init(this.#encoder, sampleRate, channels, application)
      )
    } catch (error) {
      // The caller gets no object to destroy when the constructor throws, so the memory is given
      // back here.
      this.destroy()
      throw error
    }
  }

  /** How many samples the sound comes later out of the packets. */
  get lookahead(): number {
    return this.#library.calls.opus_encoder_ctl_get(this.#encoder, GET_LOOKAHEAD)
  }

  /** One frame of 16 bits a sample. */
  encode(pcm: Uint8Array, options: EncodeOptions = {}): Uint8Array {
    const { frameSize = this.#shape.frameSize } = options
    const { channels } = this.#shape
    this.#validate(frameSize)
    const expected = frameSize * channels * BYTES_PER_SAMPLE
    // 20 ms at 16,000 Hz are 320 samples, which makes 640 bytes for one channel. A shorter frame
    // would have the library read beyond what was copied in.
    if (pcm.length !== expected) {
      throw new RangeError(
        `PCM frame has ${pcm.length} bytes; expected ${expected} for ${frameSize} samples and ${channels} channel(s)`
      )
    }
    return this.#encode("encode", pcm, frameSize, options)
  }

  /** One frame of samples between -1 and 1. The library knows whole numbers alone. */
  encodeFloat(pcm: Float32Array, options: EncodeOptions = {}): Uint8Array {
    const { frameSize = this.#shape.frameSize } = options
    const { channels } = this.#shape
    this.#validate(frameSize)
    const expected = frameSize * channels
    if (pcm.length !== expected) {
      throw new RangeError(
        `Float32 PCM frame has ${pcm.length} samples; expected ${expected} for ${frameSize} samples and ${channels} channel(s)`
      )
    }
    // Clamped first, as a sample beyond the range would wrap around in 16 bits: 1.5 becomes
    // 32,767, and 0.5 becomes 16,384.
    const samples = Int16Array.from(pcm, (sample) =>
      Math.round(Math.min(Math.max(sample, -1), 1) * 32_767)
    )
    return this.#encode("encodeFloat", new Uint8Array(samples.buffer), frameSize, options)
  }

  encoderCtl(request: number, value: number): void {
    // The call passes its value as a plain number, so requests that aren't on the list of
    // whole-number settings are turned away before they reach the library.
    if (!ENCODER_INTEGER_CTL_REQUESTS.has(request)) {
      throw new RangeError("encoderCtl only supports integer setter requests")
    }
    const { calls } = this.#library
    this.#library.check("encoderCtl", calls.opus_encoder_ctl_set(this.#encoder, request, value))
  }

  /**
   * Can be called twice: the pointers are zeroed, so nothing is freed again, and encoding
   * afterwards throws instead of using freed memory.
   */
  destroy(): void {
    const { free } = this.#library.calls
    for (const pointer of [this.#encoder, this.#input.pointer, this.#packet.pointer]) {
      if (pointer !== 0) free(pointer)
    }
    this.#encoder = 0
    this.#input.pointer = 0
    this.#packet.pointer = 0
  }

  #validate(frameSize: number): void {
    if (this.#encoder === 0) throw new Error("The encoder was destroyed")
    const { sampleRate } = this.#shape
    validateFrameSizeForDurations(frameSize, sampleRate, "frameSize", ALLOWED_FRAME_DURATIONS_MS)
  }

  #encode(
    operation: string,
    pcm: Uint8Array,
    frameSize: number,
    { maxPacketBytes = DEFAULT_MAX_PACKET_BYTES }: EncodeOptions
  ): Uint8Array {
    // WebAssembly would silently cut a larger or fractional number down to 32 bits.
    if (!Number.isInteger(maxPacketBytes) || maxPacketBytes < 1 || maxPacketBytes > MAX_I32) {
      throw new RangeError("maxPacketBytes must be a positive 32-bit integer")
    }
    // Both buffers come before the view of the memory is taken: malloc may grow the memory, which
    // detaches earlier views.
    this.#makeRoom(this.#input, pcm.length)
    this.#makeRoom(this.#packet, maxPacketBytes)
    this.#library.memory.set(pcm, this.#input.pointer)
    const length = this.#library.check(
      operation,
      this.#library.calls.opus_encode(
        this.#encoder,
        this.#input.pointer,
        frameSize,
        this.#packet.pointer,
        maxPacketBytes
      )
    )
    // Copied out, because the next frame overwrites this buffer. The view is taken anew, in case
    // the memory grew during the call.
    return this.#library.memory.slice(this.#packet.pointer, this.#packet.pointer + length)
  }

  /**
   * Buffers grow but don't shrink: after a packet limit of 4000, one of 1000 uses the same memory.
   * The new buffer is claimed before the old one is freed, so a failure leaves the old one usable.
   */
  #makeRoom(buffer: { pointer: number; size: number }, size: number): void {
    if (size <= buffer.size) return
    const { malloc, free } = this.#library.calls
    const pointer = malloc(size)
    if (pointer === 0) throw new Error(`The encoder has no room for ${size} bytes`)
    if (buffer.pointer !== 0) free(buffer.pointer)
    buffer.pointer = pointer
    buffer.size = size
  }
}

/**
 * Throws unless the frame lasts exactly one of the durations. At 16,000 Hz, 2.5 ms are 40 samples
 * and 60 ms are 960; 300 samples match no duration and are refused.
 */
export function validateFrameSizeForDurations(
  frameSize: number,
  sampleRate: number,
  name: string,
  durationsMs: readonly number[]
): void {
  const sizes = durationsMs.map((durationMs) => (sampleRate * durationMs) / 1000)
  if (Number.isInteger(frameSize) && sizes.includes(frameSize)) return
  throw new RangeError(`${name} must be one of ${sizes.join(", ")} samples at ${sampleRate} Hz`)
}
