import type { FrameFromComputer } from "#shared/service/local-bridge/frames.ts"
import { LOCAL_BRIDGE_MAX_FRAME_BYTES } from "#shared/service/local-bridge/localBridge.ts"
import type { JsonRpcMessage } from "../../files-layer/index.ts"
import { LOCAL_BRIDGE_DESKTOP_SEND_BUDGET } from "../limits.ts"

/** A connection that takes no more has either a full line or its end before it. */
const REFUSED_WAIT_MS = 100

interface OutgoingFrame {
  readonly seq: number
  readonly text: string
  readonly bytes: number
  /** Null while it waits. */
  sentAt: number | null
}

/** Keeps each frame until the workspace has it, and lets no more of them out than the budget allows. */
export class OutgoingFrames {
  readonly #heartbeatMs: number
  /** By their numbers. Those that were sent come first. */
  readonly #frames: OutgoingFrame[] = []
  #sentCount = 0
  #lastQueuedSeq = 0
  /** Within the budget's window, the oldest first. */
  readonly #sentRecently: { readonly at: number; readonly bytes: number }[] = []
  #sentRecentlyBytes = 0

  /** What a heartbeat doesn't confirm, though it left one heartbeat ago, is lost. */
  constructor(heartbeatMs: number) {
    this.#heartbeatMs = heartbeatMs
  }

  /** `shorten` gives what is said in place of a message that is too large, if anything. */
  add(message: JsonRpcMessage, shorten: (bytes: number) => JsonRpcMessage | null): void {
    const seq = this.#lastQueuedSeq + 1
    let frame = encode(seq, message)
    if (frame && frame.bytes > LOCAL_BRIDGE_MAX_FRAME_BYTES) {
      const shorter = shorten(frame.bytes)
      frame = shorter && encode(seq, shorter)
    }
    if (!frame) return
    this.#frames.push(frame)
    this.#lastQueuedSeq = seq
  }

  /** The workspace has all up to this one. True when others are lost. */
  confirm(lastSeq: number, now: number): boolean {
    const left = this.#frames.findIndex(({ seq }) => seq > lastSeq)
    const count = left === -1 ? this.#frames.length : left
    this.#frames.splice(0, count)
    this.#sentCount = Math.max(0, this.#sentCount - count)
    const sentAt = this.#frames[0]?.sentAt ?? null
    return sentAt !== null && now - sentAt >= this.#heartbeatMs
  }

  /** All that the workspace has not confirmed goes out again. */
  sendAgain(): void {
    for (const frame of this.#frames) frame.sentAt = null
    this.#sentCount = 0
  }

  /**
   * Sends what waits, as far as the budget and the connection take it. Gives the milliseconds after which there
   * is more to send, or null.
   */
  flush(now: number, send: (text: string) => boolean): number | null {
    const { bytes, frames, windowMs } = LOCAL_BRIDGE_DESKTOP_SEND_BUDGET
    this.#forgetOldSends(now - windowMs)
    for (const frame of this.#frames.slice(this.#sentCount)) {
      const [oldest] = this.#sentRecently
      const isSpent =
        this.#sentRecentlyBytes + frame.bytes > bytes || this.#sentRecently.length >= frames
      // A frame that is larger than the whole budget has to go some time.
      if (oldest && isSpent) return oldest.at + windowMs - now
      if (!send(frame.text)) return REFUSED_WAIT_MS
      frame.sentAt = now
      this.#sentCount++
      this.#sentRecently.push({ at: now, bytes: frame.bytes })
      this.#sentRecentlyBytes += frame.bytes
    }
    return null
  }

  #forgetOldSends(until: number): void {
    const left = this.#sentRecently.findIndex(({ at }) => at > until)
    const old = this.#sentRecently.splice(0, left === -1 ? this.#sentRecently.length : left)
    for (const { bytes } of old) this.#sentRecentlyBytes -= bytes
  }
}

/** Null for what JSON has no words for. */
function encode(seq: number, message: JsonRpcMessage): OutgoingFrame | null {
  try {
    const text = JSON.stringify({ kind: "mcp", seq, message } satisfies FrameFromComputer)
    return { seq, text, bytes: Buffer.byteLength(text), sentAt: null }
  } catch {
    return null
  }
}
