import { findEndOfSequenceAt } from "./findEndOfSequenceAt.ts"

/** Where a text can begin, at `place` or soon after it. */
export function findTextStart(bytes: Uint8Array, place: number): number {
  let start = place
  while (isInsideCharacter(bytes[start])) start++
  // The rest of a colour or a title would stand there as text.
  return findEndOfSequenceAt(bytes, start)
}

const isInsideCharacter = (byte: number | undefined): boolean =>
  byte !== undefined && (byte & 0b1100_0000) === 0b1000_0000
