import { dominantNewline, fromLf, type Newline, toLf } from "./newlines.ts"

/**
 * Replaces a passage wherever it stands, from the start and at most `count` times. Passages have "\n"
 * between their lines, whatever the file has; all that is not replaced stays as it was.
 */
export function replacePassages({
  original,
  oldString,
  newString,
  count,
  defaultNewline
}: {
  readonly original: string
  readonly oldString: string
  readonly newString: string
  readonly count: number
  /** For a text without line breaks. */
  readonly defaultNewline: Newline
}): string {
  const copy = toLf(original)
  const toOriginal = createOriginalPositions(original)
  const lineEndingFrom = createLineEndings(original)
  const hasLines = newString.includes("\n")
  const pieces: string[] = []
  let kept = 0
  let from = 0
  for (let replaced = 0; replaced < count; replaced++) {
    const found = oldString === "" ? -1 : copy.indexOf(oldString, from)
    if (found === -1) break
    from = found + oldString.length
    const start = toOriginal(found)
    const end = toOriginal(from)
    pieces.push(original.slice(kept, start))
    if (hasLines) {
      const newline =
        dominantNewline(original.slice(start, end)) ?? lineEndingFrom(end) ?? defaultNewline
      pieces.push(fromLf(newString, newline))
    } else pieces.push(newString)
    kept = end
  }
  pieces.push(original.slice(kept))
  return keepLineBreaksApart(pieces).join("")
}

/**
 * Leads from places in the copy with short line breaks back to the original. It walks forward only: no
 * place may lie before the last one.
 */
function createOriginalPositions(original: string): (position: number) => number {
  let breaksBefore = 0
  let nextBreak = original.indexOf("\r\n")
  return (position) => {
    while (nextBreak !== -1 && nextBreak < position + breaksBefore) {
      breaksBefore++
      nextBreak = original.indexOf("\r\n", nextBreak + 2)
    }
    return position + breaksBefore
  }
}

/** Tells how the line of a place ends. Walks forward, too: many passages can stand in one long line. */
function createLineEndings(original: string): (position: number) => Newline | null {
  let lineEnd = original.indexOf("\n")
  return (position) => {
    if (lineEnd !== -1 && lineEnd < position) lineEnd = original.indexOf("\n", position)
    if (lineEnd === -1) return null
    return original[lineEnd - 1] === "\r" ? "\r\n" : "\n"
  }
}

/** A "\r" and a "\n" that come together where something was replaced would pass for one line break. */
function keepLineBreaksApart(pieces: readonly string[]): readonly string[] {
  let endsWithReturn = false
  return pieces.map((piece) => {
    if (piece === "") return piece
    const isJoined = endsWithReturn && piece.startsWith("\n")
    endsWithReturn = piece.endsWith("\r")
    return isJoined ? `\r${piece}` : piece
  })
}
