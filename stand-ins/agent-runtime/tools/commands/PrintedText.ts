/** Characters kept from the beginning of an output and from its end. */
const headLength = 20_000
const tailLength = 60_000

/** What a program prints, of which a long middle is left out. */
export class PrintedText {
  #head = ""
  #tail: string[] = []
  #tailLength = 0
  #leftOut = 0

  get isShortened(): boolean {
    return this.#leftOut > 0 || this.#tailLength > tailLength
  }

  write(text: string): void {
    const room = headLength - this.#head.length
    if (room > 0) this.#head += text.slice(0, room)
    const rest = room > 0 ? text.slice(room) : text
    if (!rest) return
    const last = this.#tail.length - 1
    // Some programs print one character at a time.
    if (last >= 0 && this.#tail[last]!.length < 4_096) this.#tail[last] += rest
    else this.#tail.push(rest)
    this.#tailLength += rest.length
    let first = this.#tail[0]!
    while (this.#tailLength - first.length >= tailLength) {
      this.#tail.shift()
      this.#tailLength -= first.length
      this.#leftOut += first.length
      first = this.#tail[0]!
    }
  }

  toString(): string {
    const tail = this.#tail.join("")
    if (!this.isShortened) return this.#head + tail
    const head = this.#head.slice(
      0,
      findCut(this.#head, headLength - cutSearch, headLength, "last")
    )
    const from = tail.length - tailLength
    const end = tail.slice(findCut(tail, from, from + cutSearch, "first"))
    const leftOut = this.#leftOut + this.#head.length + tail.length - head.length - end.length
    // The colour that was on at the cut must not colour the rest.
    return `${head}\u001b[0m\n[${leftOut} characters left out]\n${end}`
  }
}

const cutSearch = 2_000
/** The code of a colour is shorter. */
const codeLength = 40

const codeOrCharacter = new RegExp(String.raw`${"\u001B"}\[[\d;]*[A-Za-z]|[^]`, "gu")

/** A line's end in the range, else a place that splits neither a character nor the code of a colour. */
function findCut(text: string, from: number, to: number, which: "first" | "last"): number {
  const range = text.slice(from, to)
  const line = which === "first" ? range.indexOf("\n") : range.lastIndexOf("\n")
  if (line !== -1) return from + line + 1
  // The range itself may begin or end in the middle of something.
  const pieces = [...range.matchAll(codeOrCharacter)]
  return from + (pieces.at(which === "first" ? codeLength : -codeLength)?.index ?? 0)
}
