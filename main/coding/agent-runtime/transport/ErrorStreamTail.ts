import { scrubText } from "#shared/helpers/redaction/index.ts"

const TAIL_BYTES = 64 * 1024

/** The end of an error stream, however much was written to it. Reports carry it, so secrets go. */
export class ErrorStreamTail {
  #pieces: Buffer[] = []
  #length = 0
  #isCut = false

  write(chunk: Buffer): void {
    this.#pieces.push(chunk)
    this.#length += chunk.length
    // Joined once for each further tail, so a flood costs no more than its length.
    if (this.#length > 2 * TAIL_BYTES) this.#cut()
  }

  read(): string {
    if (this.#length > TAIL_BYTES) this.#cut()
    const text = Buffer.concat(this.#pieces).toString()
    return scrubText(this.#isCut ? withoutHalfSecret(text) : text)
  }

  #cut(): void {
    const tail = Buffer.concat(this.#pieces).subarray(-TAIL_BYTES)
    // A copy, or the whole flood would stay in memory with it.
    this.#pieces = [Buffer.from(tail)]
    this.#length = tail.length
    this.#isCut = true
  }
}

/**
 * Its beginning is gone, and the rest of a secret no longer looks like one: half a line, or the lines of
 * a private key that end here.
 */
function withoutHalfSecret(text: string): string {
  const marker = /(BEGIN|END) (?:[A-Z\d]+ ){0,4}PRIVATE KEY/.exec(text)
  const start = marker?.[1] === "END" ? marker.index : 0
  return text.slice(text.indexOf("\n", start) + 1 || text.length)
}
