import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"

/** Of a name or a piece of text. Whoever wants the whole text reads the page. */
const MAX_LINE_CHARS = 200
/** White space around it may be much longer. */
const takenChars = 4 * MAX_LINE_CHARS

/** A piece of text as it flows on the page: all white space is one space, also at its ends. */
export function flow(text: string): string {
  const rest = text.trimStart()
  const gap = rest.length < text.length ? " " : ""
  return gap + rest.slice(0, takenChars).replace(/[\s\p{Cc}]+/gu, " ")
}

/** Flowing text as a part of one line. */
export function toLine(flowing: string): string {
  const line = flowing.replace(/ {2,}/g, " ").trim().toWellFormed()
  return line.length > MAX_LINE_CHARS ? `${clampUtf16(line, MAX_LINE_CHARS - 1)}…` : line
}

/** There is more of it than a line can hold. */
export const isFull = (flowing: string): boolean => flowing.length > takenChars
