/*
 * Carries the tail of one chunk over to the next, so that chunks of any length come out as frames
 * of one size.
 */
import { BYTES_PER_SAMPLE } from "./samples.ts"

export interface PcmFramer {
  readonly push: (data: Uint8Array) => void
  /** Forgets what is no whole frame yet. */
  readonly reset: () => void
}

/** Cuts sound into pieces of `frames` samples. Each has memory of its own. */
export function createPcmFramer(frames: number, emit: (frame: Uint8Array) => void): PcmFramer {
  const frameBytes = frames * BYTES_PER_SAMPLE
  let pending = new Uint8Array()
  return {
    push(data) {
      let offset = 0
      if (pending.length > 0) {
        offset = Math.min(frameBytes - pending.length, data.length)
        const joined = new Uint8Array(pending.length + offset)
        joined.set(pending)
        joined.set(data.subarray(0, offset), pending.length)
        pending = joined
        if (pending.length < frameBytes) return
        const frame = pending
        // Let go before emit runs, so that a throwing emit can't leave a finished frame here.
        pending = new Uint8Array()
        emit(frame)
      }
      for (; data.length - offset >= frameBytes; offset += frameBytes) {
        emit(data.slice(offset, offset + frameBytes))
      }
      // A copy, since the caller may reuse its memory. With frames of 640 bytes, 1000 bytes leave
      // 360 here.
      pending = data.slice(offset)
    },
    reset() {
      pending = new Uint8Array()
    }
  }
}
