export interface Line {
  /** Without its ending. */
  readonly text: string
  /** Where the next line begins. */
  readonly nextOffset: number
}

/** The line that begins at an offset. */
export function readLine(content: string, startOffset: number): Line {
  const lineFeed = content.indexOf("\n", startOffset)
  const carriageReturn = content.indexOf("\r", startOffset)
  const end = getFirstLineEndingOffset(lineFeed, carriageReturn, content.length)
  const text = content.slice(startOffset, end)
  if (end === content.length) return { text, nextOffset: end }
  return { text, nextOffset: end + (content.startsWith("\r\n", end) ? 2 : 1) }
}

/** -1 stands for an ending that was not found. */
export function getFirstLineEndingOffset(
  lineFeedOffset: number,
  carriageReturnOffset: number,
  contentLength: number
): number {
  if (lineFeedOffset < 0 && carriageReturnOffset < 0) return contentLength
  if (lineFeedOffset < 0) return carriageReturnOffset
  if (carriageReturnOffset < 0) return lineFeedOffset
  return Math.min(lineFeedOffset, carriageReturnOffset)
}

/** Where to end a line that may not go on behind `maximumEndOffset`: between two words, if there are two. */
export function getBoundedLineEnd(
  content: string,
  lineStartOffset: number,
  maximumEndOffset: number
): number {
  const hardEnd = Math.min(content.length, maximumEndOffset)
  const line = content.slice(lineStartOffset, hardEnd)
  const blank = Math.max(line.lastIndexOf(" "), line.lastIndexOf("\t"))
  return blank > 0 ? lineStartOffset + blank : hardEnd
}
