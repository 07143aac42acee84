import { LOCAL_BRIDGE_DESKTOP_MAX_WAITING_FRAMES } from "../limits.ts"
import type { NumberedFrame } from "./readFrame.ts"

/** Gives each frame once and in order, however they come. */
export class IncomingFrames {
  #lastDeliveredSeq = 0
  /** By their numbers: they came before those that they follow. */
  readonly #waiting = new Map<number, NumberedFrame>()

  get lastDeliveredSeq(): number {
    return this.#lastDeliveredSeq
  }

  get hasGap(): boolean {
    return this.#waiting.size > 0
  }

  /** The frames whose turn has come. */
  *accept(frame: NumberedFrame): Generator<NumberedFrame, void> {
    const { seq } = frame
    if (seq <= this.#lastDeliveredSeq || this.#waiting.has(seq)) return
    if (seq !== this.#lastDeliveredSeq + 1) {
      // What has no place comes again with those that are missing.
      if (this.#waiting.size < LOCAL_BRIDGE_DESKTOP_MAX_WAITING_FRAMES)
        this.#waiting.set(seq, frame)
      return
    }
    for (let next: NumberedFrame | undefined = frame; next; next = this.#takeNext()) {
      this.#lastDeliveredSeq = next.seq
      yield next
    }
  }

  #takeNext(): NumberedFrame | undefined {
    const seq = this.#lastDeliveredSeq + 1
    const next = this.#waiting.get(seq)
    this.#waiting.delete(seq)
    return next
  }
}
