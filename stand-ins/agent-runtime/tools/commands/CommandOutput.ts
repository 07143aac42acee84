import { createWriteStream, mkdirSync, type WriteStream } from "node:fs"
import { dirname } from "node:path"
import type { Readable } from "node:stream"
import { finished } from "node:stream/promises"
import { StringDecoder } from "node:string_decoder"
import type { EffectEntry } from "../TurnHost.ts"
import { PrintedText } from "./PrintedText.ts"

/** More is no output but a fault. */
const largestOutputBytes = 256 * 1024 * 1024

export interface CommandOutputOptions {
  readonly effect: EffectEntry
  /** For all that was printed, when it is much. */
  readonly path: string
  readonly signal: AbortSignal
  readonly onFlood: () => void
}

/** Follows what a command prints: for the agent, for the transcript as it grows, and whole in a file. */
export class CommandOutput {
  readonly stdout = new PrintedText()
  readonly stderr = new PrintedText()
  /** Both, as they came. */
  readonly all = new PrintedText()
  readonly #effect: EffectEntry
  readonly #path: string
  readonly #signal: AbortSignal
  readonly #onFlood: () => void
  readonly #streams: Readable[] = []
  #unshown = ""
  #timer: NodeJS.Timeout | undefined
  #bytes = 0
  /** Until it is clear that the text alone is not enough. */
  #early: Buffer[] = []
  #file: WriteStream | undefined

  constructor({ effect, path, signal, onFlood }: CommandOutputOptions) {
    this.#effect = effect
    this.#path = path
    this.#signal = signal
    this.#onFlood = onFlood
  }

  follow(stream: Readable, text: PrintedText): void {
    this.#streams.push(stream)
    // A character may come in two pieces, with something of the other stream between them.
    const decoder = new StringDecoder("utf8")
    stream.on("data", (bytes: Buffer) => {
      this.#print(decoder.write(bytes), text)
      this.#keep(bytes, stream)
    })
    stream.once("close", () => this.#print(decoder.end(), text))
  }

  /** Gives the file that has all of it, when there is one. */
  async end(): Promise<string | undefined> {
    clearTimeout(this.#timer)
    this.#show()
    const file = this.#file
    if (!file) return undefined
    file.end()
    try {
      await finished(file)
      return this.#path
    } catch {
      // The disk is full. The text is there all the same.
      return undefined
    }
  }

  #print(piece: string, text: PrintedText): void {
    if (!piece) return
    text.write(piece)
    this.all.write(piece)
    if (!this.all.isShortened) this.#unshown += piece
    // A stopped turn may be over by then.
    this.#timer ??= setTimeout(
      () => this.#signal.aborted || this.#show(),
      this.all.isShortened ? 1_000 : 100
    )
  }

  #show(): void {
    this.#timer = undefined
    if (this.all.isShortened) {
      this.#effect.setState({ status: "running", outputText: this.all.toString() })
    } else if (this.#unshown) this.#effect.appendOutput(this.#unshown)
    this.#unshown = ""
  }

  #keep(bytes: Buffer, stream: Readable): void {
    this.#bytes += bytes.length
    if (this.#bytes > largestOutputBytes) {
      this.#onFlood()
      return
    }
    if (!this.#file) {
      this.#early.push(bytes)
      if (!this.all.isShortened) return
      this.#file = this.#openFile()
      bytes = Buffer.concat(this.#early)
      this.#early = []
    }
    if (!this.#file.write(bytes) && !this.#file.destroyed) stream.pause()
  }

  #openFile(): WriteStream {
    mkdirSync(dirname(this.#path), { recursive: true })
    const goOn = (): void => {
      for (const stream of this.#streams) stream.resume()
    }
    // What went wrong with the file shows when it is closed.
    return createWriteStream(this.#path, { mode: 0o600 }).on("drain", goOn).on("error", goOn)
  }
}
