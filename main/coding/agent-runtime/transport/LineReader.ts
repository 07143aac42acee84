const LINE_FEED = 0x0a

/** No message is as long. Whoever writes on has lost its way, and the app would run out of memory. */
const MAX_LINE_BYTES = 256 * 1024 * 1024

/**
 * Cuts a stream into lines. The pieces of a long line are joined once, at its end: a picture is a line
 * of many megabytes.
 */
export class LineReader {
  readonly #onLine: (line: string) => void
  #pieces: Buffer[] = []
  #length = 0

  constructor(onLine: (line: string) => void) {
    this.#onLine = onLine
  }

  /** False when a line does not end. */
  read(chunk: Buffer): boolean {
    let start = 0
    // Within UTF-8 no other character has this byte.
    let end = chunk.indexOf(LINE_FEED)
    while (end !== -1) {
      this.#onLine(this.#finish(chunk.subarray(start, end)))
      start = end + 1
      end = chunk.indexOf(LINE_FEED, start)
    }
    if (start === chunk.length) return true
    this.#pieces.push(chunk.subarray(start))
    this.#length += chunk.length - start
    return this.#length <= MAX_LINE_BYTES
  }

  #finish(last: Buffer): string {
    if (this.#pieces.length === 0) return last.toString()
    const line = Buffer.concat([...this.#pieces, last]).toString()
    this.#pieces = []
    this.#length = 0
    return line
  }
}
