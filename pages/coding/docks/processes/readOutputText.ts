import { findTextStart } from "./findTextStart.ts"
import {
  BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES,
  type OutputBuffer,
  type ProcessOutputState
} from "./reduceBackgroundProcessOutput.ts"

/** Longer lines are shown from their middle on. */
const LONGEST_LINE = 4096
/** Each time the text begins at another place, all of it is drawn anew. In bytes. */
const DROPPED_AT_ONCE = 32 * 1024

/** The output as text. Where it begins in the middle, it begins with a whole line. */
export function readOutputText(output: ProcessOutputState): string {
  if (output.status !== "available") return ""
  const start = findLastingStart(output)
  // As a stream: a character that has come only in part is left for the next page.
  const text = new TextDecoder().decode(output.bytes.subarray(start), { stream: true })
  if (output.startCursor === 0) return text
  const lineStart = text.slice(0, LONGEST_LINE).search(/[\r\n]/) + 1
  return text.slice(lineStart)
}

/** Bytes go from a full buffer with each line that comes. */
function findLastingStart({ bytes, startCursor, rendererTruncatedBefore }: OutputBuffer): number {
  const spare = bytes.length - BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES + DROPPED_AT_ONCE
  if (!rendererTruncatedBefore || spare <= 0) return 0
  const next = Math.ceil(startCursor / DROPPED_AT_ONCE) * DROPPED_AT_ONCE
  return findTextStart(bytes, Math.min(next - startCursor, spare))
}
