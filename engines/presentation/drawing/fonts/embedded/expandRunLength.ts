import { EotDecodeError } from "./EotDecodeError.ts"

const MAX_OUTPUT_BYTES = 32 * 1024 * 1024

/** The first byte is a sign before a count and the byte that comes so often; before a 0 it means itself. */
export function expandRunLength(input: Uint8Array): Uint8Array {
  if (input.length === 0) return input
  const escape = input[0]!
  let size = 0
  for (let at = 1; at < input.length; at++) {
    if (input[at] !== escape) {
      size++
    } else if (++at < input.length) {
      const count = input[at]!
      size += count || 1
      if (count > 0) at++
    }
  }
  if (size > MAX_OUTPUT_BYTES) {
    throw new EotDecodeError("The run-length coded data expands too far.")
  }
  const output = new Uint8Array(size)
  for (let at = 1, to = 0; at < input.length; at++) {
    if (input[at] !== escape) {
      output[to++] = input[at]!
    } else if (++at < input.length) {
      const count = input[at]!
      const value = count > 0 ? (input[++at] ?? 0) : escape
      output.fill(value, to, to + (count || 1))
      to += count || 1
    }
  }
  return output
}
