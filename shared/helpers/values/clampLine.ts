import { clampUtf16 } from "./clampUtf16.ts"

/** A text that comes from somebody else: it must not look like more than one line, or run backwards. */
export function clampLine(text: string, maxChars: number): string {
  // Titles of pages and of sessions can be without end.
  const start = text.slice(0, 2 * maxChars)
  const line = start.replaceAll(/[\p{Cc}\p{Zl}\p{Zp}\u202A-\u202E\u2066-\u2069]+/gu, " ").trim()
  return line.length > maxChars ? `${clampUtf16(line, maxChars - 1)}…` : line
}
