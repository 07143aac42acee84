import { endOfText, usualPace, type Beat, type MessagePatches } from "./Beat.ts"

/** Where a message stands when somebody begins to write at its end. */
interface WritingPlace {
  /** Of the message, in what the beats change. */
  readonly path: string
  readonly chunkCount: number
  /** Milliseconds since the epoch. */
  readonly startedAt: number
  readonly firstAfterMs: number
}

/** Writes into a message, one thing after the other, with the time that it takes. */
export class MessageWriter<Chunk> {
  readonly beats: Beat[] = []
  /** Since the beginning. */
  protected time: number
  protected chunkCount: number
  /** The path of the text that is still written at. */
  protected openText: string | null = null
  readonly #path: string
  readonly #startedAt: number

  constructor({ path, chunkCount, startedAt, firstAfterMs }: WritingPlace) {
    this.#path = path
    this.#startedAt = startedAt
    this.chunkCount = chunkCount
    this.time = firstAfterMs
  }

  wait(ms: number): this {
    this.time += ms
    return this
  }

  protected get clock(): number {
    return this.#startedAt + this.time
  }

  /** The path of the new chunk. */
  protected add(chunk: Chunk): string {
    this.openText = null
    this.patch([{ op: "add", path: `${this.#path}/contentChunks/-`, value: chunk }])
    return `${this.#path}/contentChunks/${this.chunkCount++}`
  }

  protected writeText(path: string, text: string, pace = usualPace): void {
    this.beats.push({ at: this.time, path, text, pace })
    this.time = endOfText(text, this.time, pace) + pace.everyMs
  }

  protected patch(patches: MessagePatches): this {
    this.beats.push({ at: this.time, patches })
    return this
  }
}
