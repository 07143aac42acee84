const BELL = 0x07
const ESCAPE = 0x1b
/** "[" begins a style or a move of the cursor; the others a text for the terminal, such as its title. */
const CONTROL = 0x5b
const TEXTS = new Set(["]", "P", "X", "^", "_"].map((start) => start.charCodeAt(0)))

/** Longer ones are not looked for: programs print addresses and titles, no more. */
const LONGEST_SEQUENCE = 4096

/** Where the text goes on that follows a terminal sequence around `place`; without one, `place` itself. */
export function findEndOfSequenceAt(bytes: Uint8Array, place: number): number {
  const earliest = Math.max(0, place - LONGEST_SEQUENCE)
  const start = bytes.subarray(earliest, place).lastIndexOf(ESCAPE)
  if (start === -1) return place
  const end = findSequenceEnd(bytes, earliest + start, place + LONGEST_SEQUENCE)
  return Math.max(place, end ?? place)
}

function findSequenceEnd(bytes: Uint8Array, start: number, latest: number): number | null {
  const kind = bytes[start + 1]
  if (kind === undefined) return null
  const isText = TEXTS.has(kind)
  if (!isText && kind !== CONTROL) return start + 2
  for (let place = start + 2; place < Math.min(bytes.length, latest); place++) {
    const byte = bytes[place]!
    if (isText && byte === BELL) return place + 1
    // It ends with ESC and a backslash, and any other sequence breaks it off.
    if (byte === ESCAPE) return isText ? place + 2 : place
    if (!isText && byte >= 0x40 && byte <= 0x7e) return place + 1
  }
  return null
}
