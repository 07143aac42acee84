import type { DictatedSound } from "#shared/desktop/dictation/index.ts"
import type { RecorderHandle } from "./acquireRecorder.ts"
import { insist } from "./insist.ts"

/** A crash costs no more than this. */
const PIECE_MS = 1000

/** One dictation: its sound is handed over while it lasts, and kept here until then. */
export class Capture {
  readonly #sessionId: string
  readonly #handle: RecorderHandle
  readonly #saveSound: (sound: DictatedSound) => Promise<void>
  readonly #startedAt = performance.now()
  readonly #ended = Promise.withResolvers<void>()
  #count = 0
  #handingOver: Promise<void> = Promise.resolve()

  constructor(
    sessionId: string,
    handle: RecorderHandle,
    saveSound: (sound: DictatedSound) => Promise<void>
  ) {
    this.#sessionId = sessionId
    this.#handle = handle
    this.#saveSound = saveSound
    const { recorder } = handle
    recorder.addEventListener("dataavailable", ({ data }) => this.#handOver(data))
    recorder.addEventListener("stop", () => this.#ended.resolve())
    recorder.start(PIECE_MS)
  }

  get stream(): MediaStream {
    return this.#handle.stream
  }

  /** Also when its microphone is unplugged. */
  whenEnded(): Promise<void> {
    return this.#ended.promise
  }

  /** Closes the microphone, and settles with the length once all has been handed over. */
  async finish(): Promise<number> {
    const durationMs = Math.round(performance.now() - this.#startedAt)
    this.#handle.release()
    await this.#ended.promise
    await this.#handingOver
    return durationMs
  }

  #handOver(data: Blob): void {
    if (data.size === 0) return
    const index = this.#count++
    const sessionId = this.#sessionId
    const before = this.#handingOver
    this.#handingOver = (async () => {
      const bytes = new Uint8Array(await data.arrayBuffer())
      await before
      await insist(() => this.#saveSound({ sessionId, index, bytes }))
    })()
  }
}
