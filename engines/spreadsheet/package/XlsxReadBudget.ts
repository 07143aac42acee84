import { type XlsxArchive, XlsxRefusalError } from "../../office-files/index.ts"
import { yieldToEventLoop } from "../base/yieldToEventLoop.ts"

export type XlsxReadKind = "binary" | "text"

/** A million cells with their formulas have some 100 MB. */
const MAX_PART_BYTES = 256_000_000
/** Of all parts that a read touches. */
const MAX_BYTES = 512_000_000
/** Typing, scrolling and drawing wait as long as this. */
const MAX_STEP_MS = 16

/** What one read of a package may take, in bytes and in time at once. All of its parts share it. */
export class XlsxReadBudget {
  readonly #sizes: ReadonlyMap<string, number>
  readonly #reserved = new Map<string, number>()
  #total = 0
  #stepStart = Date.now()

  constructor({ entries }: Pick<XlsxArchive, "entries">) {
    this.#sizes = new Map(entries.map(({ path, uncompressedSize }) => [path, uncompressedSize]))
  }

  /**
   * Of one read of the part; the requested maximum is a smaller one that its reader is content with. A binary read
   * puts the part into a buffer of that size.
   */
  maximumBytes(partName: string, kind: XlsxReadKind, requested = Infinity): number {
    const size = kind === "binary" ? (this.#sizes.get(partName) ?? 0) : Infinity
    return Math.min(MAX_PART_BYTES, size, requested)
  }

  /** Books how much of the part has come. Whoever reads it again pays nothing. */
  reserve(partName: string, kind: XlsxReadKind, byteCount: number): void {
    const key = `${kind}:${partName}`
    const reserved = this.#reserved.get(key) ?? 0
    if (byteCount <= reserved) return
    this.#reserved.set(key, byteCount)
    this.#total += byteCount - reserved
    if (this.#total > MAX_BYTES) throw partTooLarge(partName)
  }

  /** To be awaited between steps of a long read: now and then it lets others go first. */
  async pause(): Promise<void> {
    if (Date.now() - this.#stepStart < MAX_STEP_MS) return
    await yieldToEventLoop()
    this.#stepStart = Date.now()
  }
}

export const partTooLarge = (partName: string): XlsxRefusalError =>
  new XlsxRefusalError(
    "xml_bytes_exceeded",
    `XLSX part is too large to inspect safely: ${partName}.`
  )
