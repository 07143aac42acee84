import type { ProcessOutputState } from "./reduceBackgroundProcessOutput.ts"

/** Longer lines are shown from their middle on. */
const LONGEST_LINE = 4096

/** The output as text. Where it begins in the middle, it begins with a whole line. */
export function readOutputText(output: ProcessOutputState): string {
  if (output.status !== "available") return ""
  // As a stream: a character that has come only in part is left for the next page.
  const text = new TextDecoder().decode(output.bytes, { stream: true })
  if (output.startCursor === 0) return text
  const lineStart = text.slice(0, LONGEST_LINE).search(/[\r\n]/) + 1
  return text.slice(lineStart)
}
