import { type FileHandle, open } from "node:fs/promises"
import { getLogger } from "../../../base/telemetry/index.ts"

const log = getLogger("dictation")

/**
 * Sound that is written down while it comes. On a full disk it stays in memory, and each further piece tries to take
 * the rest along.
 */
export class GrowingClip {
  readonly #path: string
  readonly #pieces: Uint8Array[] = []
  #file: FileHandle | null = null
  #writtenPieces = 0
  #writtenBytes = 0
  #last: Promise<void> = Promise.resolve()

  constructor(path: string) {
    this.#path = path
  }

  get bytes(): Uint8Array {
    return Buffer.concat(this.#pieces)
  }

  get isWritten(): boolean {
    return this.#writtenPieces === this.#pieces.length
  }

  /** A piece that comes again is there already. */
  async add(index: number, bytes: Uint8Array): Promise<void> {
    if (index === this.#pieces.length) this.#pieces.push(bytes)
    this.#last = this.#last.then(() => this.#write())
    await this.#last
  }

  async close(): Promise<void> {
    await this.#last
    if (!this.isWritten) await this.#write()
    await this.#file?.close()
    this.#file = null
  }

  async #write(): Promise<void> {
    try {
      this.#file ??= await open(this.#path, "w", 0o600)
      while (!this.isWritten) {
        const piece = this.#pieces[this.#writtenPieces]!
        // At its own place: what a failed attempt has left there is written over.
        let done = 0
        while (done < piece.length) {
          const { bytesWritten } = await this.#file.write(
            piece,
            done,
            piece.length - done,
            this.#writtenBytes + done
          )
          done += bytesWritten
        }
        this.#writtenPieces += 1
        this.#writtenBytes += piece.length
      }
      await this.#file.datasync()
    } catch (error) {
      log.error("Dictated sound could not be written down, and stays in memory", { error })
    }
  }
}
