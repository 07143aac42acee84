import { mkdir, readFile } from "node:fs/promises"
import { dirname } from "node:path"
import { writeWholeFile } from "../../../base/storage/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("modules")

/** A JSON file that is read once and written behind its reader's back, the newest value only. */
export class StoredValue {
  readonly #path: string
  readonly #loading: Promise<void>
  #value: unknown
  #writing = Promise.resolve()
  #isWriteDue = false

  constructor(path: string) {
    this.#path = path
    this.#loading = this.#load()
  }

  async read(): Promise<unknown> {
    await this.#loading
    return this.#value
  }

  /** Settles once the value is on the disk, or the disk has refused it. */
  async update(change: (stored: unknown) => unknown): Promise<void> {
    await this.#loading
    this.#value = change(this.#value)
    if (!this.#isWriteDue) {
      this.#isWriteDue = true
      this.#writing = this.#writing.then(() => this.#write())
    }
    await this.#writing
  }

  /** Settles when nothing is left to write. */
  settled(): Promise<void> {
    return this.#writing
  }

  async #load(): Promise<void> {
    try {
      this.#value = JSON.parse(await readFile(this.#path, "utf8"))
    } catch (error) {
      // A damaged file holds nothing that could be kept: how panels looked, and the like.
      if ((error as NodeJS.ErrnoException).code !== "ENOENT") {
        logger.warn("What a module had stored could not be read", { error })
      }
    }
  }

  async #write(): Promise<void> {
    this.#isWriteDue = false
    try {
      await mkdir(dirname(this.#path), { recursive: true, mode: 0o700 })
      await writeWholeFile(this.#path, JSON.stringify(this.#value))
    } catch (error) {
      logger.warn("What a module stores could not be written", { error })
    }
  }
}
