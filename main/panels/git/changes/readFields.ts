/*
 * Splits NUL-ended output into fields as they are taken; an unended last field throws.
 */
import { findFieldEnd } from "./findFieldEnd.ts"

/** One byte in each character. */
export function* readFields(output: Buffer): Generator<string, undefined> {
  for (let start = 0; start < output.length;) {
    const end = findFieldEnd(output, start)
    yield output.toString("latin1", start, end)
    start = end + 1
  }
}
