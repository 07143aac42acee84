/** A part of a text, in UTF-16 units, with whole characters only. */
export interface TextChunk {
  readonly offset: number
  readonly text: string
  /** Where the next one begins. */
  readonly end: number
}

/**
 * Moves forward when the index splits a surrogate pair, so a start never falls on the pair's
 * second half. Out-of-range indexes are clamped to the text first.
 */
export function snapUtf16Start(text: string, index: number): number {
  const start = clampIndex(index, 0, text.length)
  return isInsideCharacter(text, start) ? start + 1 : start
}

/**
 * Moves back instead of forward, so a chunk never grows past its limit. The check on start keeps
 * the end from slipping before it.
 */
export function snapUtf16End(text: string, start: number, index: number): number {
  const end = clampIndex(index, start, text.length)
  return end > start && isInsideCharacter(text, end) ? end - 1 : end
}

export function sliceUtf16Chunk(
  text: string,
  requestedOffset: number,
  maxChars: number
): TextChunk {
  const { length } = text
  if (requestedOffset >= length) return { offset: length, text: "", end: length }
  const offset = snapUtf16Start(text, requestedOffset)
  // With "a😀b" and maxChars 2, the end at 2 would split the emoji and becomes 1, so the next chunk
  // starts with the whole emoji.
  const end = snapUtf16End(text, offset, offset + maxChars)
  return { offset, text: text.slice(offset, end), end }
}

const clampIndex = (index: number, least: number, most: number): number =>
  Math.min(Math.max(index, least), most)

const isInsideCharacter = (text: string, index: number): boolean =>
  /^[\uD800-\uDBFF][\uDC00-\uDFFF]$/.test(text.slice(Math.max(0, index - 1), index + 1))
