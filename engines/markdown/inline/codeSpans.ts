import type { MissingClosers } from "./MissingClosers.ts"
import type { Undecided } from "./undecided.ts"

export interface CodeSpan {
  readonly nextIndex: number
  readonly value: string
}

/** The code span whose opening backticks stand at `startIndex`; none while its closing ones miss. */
export function parseCodeSpan(
  text: string,
  startIndex: number,
  missing: MissingClosers
): CodeSpan | null {
  const contentStart = endOfRun(text, startIndex, 96)
  const length = contentStart - startIndex
  const closer = text.slice(startIndex, contentStart)
  if (length === 0 || missing.has(closer, contentStart)) return null
  let index = text.indexOf("`", contentStart)
  while (index >= 0) {
    const nextIndex = endOfRun(text, index, 96)
    if (nextIndex - index === length) {
      return { nextIndex, value: normalizeCodeSpanValue(text.slice(contentStart, index)) }
    }
    index = text.indexOf("`", nextIndex)
  }
  missing.add(closer, contentStart)
  return null
}

/** A code span whose closing backticks have not come yet. */
export class OpenCodeSpan implements Undecided {
  /** What stands in it so far. */
  value = ""
  readonly #length: number
  /** Backticks at the end of the text so far, which may be the closing ones. */
  #run = 0

  constructor(length: number, text: string) {
    this.#length = length
    this.test(text)
  }

  test(text: string): boolean {
    let index = 0
    for (;;) {
      const end = endOfRun(text, index, 96)
      this.#run += end - index
      if (end === text.length) return false
      if (this.#run === this.#length) return true
      const next = text.indexOf("`", end)
      index = next < 0 ? text.length : next
      this.value += "`".repeat(this.#run) + text.slice(end, index).replaceAll("\n", " ")
      this.#run = 0
    }
  }
}

/** Waits for the end of the code span whose first backtick stands at `startIndex`. */
export function awaitCodeSpan(text: string, startIndex: number): Undecided {
  const contentStart = endOfRun(text, startIndex, 96)
  if (contentStart === text.length) return /[^`]/
  return new OpenCodeSpan(contentStart - startIndex, text.slice(contentStart))
}

/** Line endings become spaces; one space at each end only keeps a backtick off the delimiters. */
function normalizeCodeSpanValue(value: string): string {
  const line = value.includes("\n") ? value.replaceAll("\n", " ") : value
  const isPadded = line.length > 1 && line.startsWith(" ") && line.endsWith(" ")
  return isPadded && /[^ ]/.test(line) ? line.slice(1, -1) : line
}

/** Where the run of `code` that starts at `index` ends. */
export function endOfRun(text: string, index: number, code: number): number {
  let end = index
  while (text.charCodeAt(end) === code) end++
  return end
}
