/*
 * Reads one part of an archive as bytes, as text or piece by piece, and charges it to a read
 * budget. Each way ends in the same byte stream, which checks the limit, counts what is unpacked
 * and pauses between pieces; text is decoded on top of it. Whole reads are kept as promises, and
 * after a whole binary read later streams take their pieces from memory instead of unpacking
 * again.
 */
import {
  openXlsxEntryStream,
  type XlsxArchive,
  type XlsxArchiveEntry,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { cutIntoPieces } from "../base/cutIntoPieces.ts"
import { partTooLarge, type XlsxReadBudget, type XlsxReadKind } from "./XlsxReadBudget.ts"

export interface XlsxReadOptions {
  /** Less than the budget allows. */
  readonly maximumBytes?: number
}

/** One part of a package. Nothing of it is unpacked before somebody reads it. */
export class XlsxBudgetedPart {
  readonly name: string
  /** Unpacked, as the archive declares it. */
  readonly size: number
  readonly archive: XlsxArchive
  readonly metadata: XlsxArchiveEntry
  readonly budget: XlsxReadBudget
  /**
   * The promise is kept, not its result, so callers that come while the read is still running
   * share it. A read that fails is kept too and gives later callers the same error.
   */
  cachedBytes: Promise<Uint8Array<ArrayBuffer>> | undefined
  cachedText: Promise<string> | undefined
  /** All of it, as soon as somebody has read it whole. */
  #unpacked: Uint8Array | undefined

  constructor(archive: XlsxArchive, metadata: XlsxArchiveEntry, budget: XlsxReadBudget) {
    this.name = metadata.path
    this.size = metadata.uncompressedSize
    this.archive = archive
    this.metadata = metadata
    this.budget = budget
  }

  /** Read once, for everybody. */
  bytes(): Promise<Uint8Array<ArrayBuffer>> {
    this.cachedBytes ??= this.#readBytes()
    return this.cachedBytes
  }

  /** Without options it is read once, for everybody. */
  text(options?: XlsxReadOptions): Promise<string> {
    // A read with options neither uses nor fills the cache, so its own limit applies even when the
    // whole text is already there.
    if (options) return this.#readText(options)
    this.cachedText ??= this.#readText()
    return this.cachedText
  }

  openStream(kind: "binary", options?: XlsxReadOptions): AsyncGenerator<Uint8Array>
  openStream(kind: "text", options?: XlsxReadOptions): AsyncGenerator<string>
  openStream(
    kind: XlsxReadKind,
    options?: XlsxReadOptions
  ): AsyncGenerator<Uint8Array> | AsyncGenerator<string> {
    return kind === "binary" ? this.#openBytes(kind, options) : this.#openText(options)
  }

  /** Between two pieces, others may use the thread. */
  async *#openBytes(
    kind: XlsxReadKind,
    { maximumBytes }: XlsxReadOptions = {}
  ): AsyncGenerator<Uint8Array> {
    const maximum = this.budget.maximumBytes(this.name, kind, maximumBytes)
    // Refuses by the declared size before anything is unpacked. As this is a generator, the error
    // comes with the first piece asked for, not from `openStream`.
    if (this.size > maximum) throw partTooLarge(this.name)
    // Takes the total so far, not the size of one piece, since it is compared with the limit for
    // the whole part.
    const count = (byteCount: number): void => {
      if (byteCount > maximum) throw partTooLarge(this.name)
      this.budget.reserve(this.name, kind, byteCount)
    }
    // Pieces from memory don't pass through the archive's stream, which does the counting
    // otherwise, so the full size is charged at once.
    if (this.#unpacked) count(this.size)
    const chunks = this.#unpacked
      ? cutIntoPieces(this.#unpacked)
      : openXlsxEntryStream(this.archive, this.metadata, count)
    for await (const chunk of chunks) {
      yield chunk
      await this.budget.pause()
    }
  }

  async *#openText(options?: XlsxReadOptions): AsyncGenerator<string> {
    // One decoder serves the whole stream because it remembers unfinished characters. `fatal`
    // makes invalid bytes throw instead of turning into replacement characters, and `ignoreBOM`
    // leaves a byte order mark in the text.
    const decoder = new TextDecoder("utf-8", { fatal: true, ignoreBOM: true })
    const decode = (...chunk: Parameters<TextDecoder["decode"]>): string => {
      try {
        return decoder.decode(...chunk)
      } catch (cause) {
        const message = `XLSX part is no UTF-8 text: ${this.name}.`
        throw new XlsxRefusalError("malformed_source", message, { cause })
      }
    }
    for await (const chunk of this.#openBytes("text", options)) {
      // With `stream`, a character cut by the end of a piece waits for the next one: if only two
      // of the three bytes of "€" have arrived, they give no text yet.
      yield decode(chunk, { stream: true })
    }
    // The last call, without `stream`, ends the decoding. If the part stops in the middle of a
    // character, it throws here and becomes a refusal as well.
    yield decode()
  }

  async #readBytes(): Promise<Uint8Array<ArrayBuffer>> {
    const bytes = new Uint8Array(this.budget.maximumBytes(this.name, "binary"))
    let length = 0
    for await (const chunk of this.openStream("binary")) {
      bytes.set(chunk, length)
      length += chunk.length
    }
    this.#unpacked = bytes
    return bytes
  }

  async #readText(options?: XlsxReadOptions): Promise<string> {
    let text = ""
    for await (const piece of this.openStream("text", options)) text += piece
    return text
  }
}
