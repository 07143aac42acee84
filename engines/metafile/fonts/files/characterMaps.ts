/*
 * Turns character codes into glyph numbers using the cmap table of a face. `chooseCharacterMap`
 * ranks the listed subtables and hands the best to the reader for its format. Each reader returns
 * a closure that searches the file's bytes by halves at every lookup, so the view must stay
 * unchanged while the map is in use.
 */
import type { FontTable } from "./readTables.ts"

/** The glyph of a code point, 0 for none. */
export type CharacterMap = (codePoint: number) => number

interface ChosenCharacterMap {
  readonly glyphOf: CharacterMap
  /** Its codes are places in the face, not characters. */
  readonly isSymbol: boolean
}

const WINDOWS = 3
const UNICODE = 0

/** The widest Unicode map of a face, or else that of a symbol face. */
export function chooseCharacterMap(
  view: DataView,
  table: FontTable | undefined
): ChosenCharacterMap {
  // Without a usable subtable every code gives glyph 0.
  let best: ChosenCharacterMap = { glyphOf: () => 0, isSymbol: false }
  let bestRank = 0
  const count = table && table.length >= 4 ? view.getUint16(table.offset + 2) : 0
  for (let i = 0; i < count; i++) {
    const record = table!.offset + 4 + i * 8
    if (record + 8 > view.byteLength) break
    const platform = view.getUint16(record)
    const encoding = view.getUint16(record + 2)
    const at = table!.offset + view.getUint32(record + 4)
    // Sixteen bytes cover the header fields that either reader takes before its first lookup.
    if (at + 16 > view.byteLength) continue
    const format = view.getUint16(at)
    const isSymbol = platform === WINDOWS && encoding === 0
    if (format !== 4 && format !== 12) continue
    if (platform !== WINDOWS && platform !== UNICODE) continue
    // Ranks run from 1 for symbol, through 2 and 3 for format 4, to 4 and 5 for format 12, with
    // Windows the higher of each pair. On a tie the earlier record stays.
    const rank = isSymbol ? 1 : (format === 12 ? 4 : 2) + (platform === WINDOWS ? 1 : 0)
    if (rank <= bestRank) continue
    bestRank = rank
    const read = format === 12 ? cmapFormat12 : cmapFormat4
    best = { glyphOf: read(view, at), isSymbol }
  }
  return best
}

/** Segments of the first 65,536 code points. */
export function cmapFormat4(view: DataView, off: number): CharacterMap {
  const bytes = view.getUint16(off + 6)
  const ends = off + 14
  // The two extra bytes skip a padding word between the ends and the starts.
  const starts = ends + bytes + 2
  const deltas = starts + bytes
  const ranges = deltas + bytes
  const word = (at: number) => (at + 2 <= view.byteLength ? view.getUint16(at) : 0)
  return (codePoint) => {
    if (codePoint > 0xffff) return 0
    let low = 0
    let high = (bytes >> 1) - 1
    while (low <= high) {
      const middle = (low + high) >> 1
      const start = word(starts + middle * 2)
      if (word(ends + middle * 2) < codePoint) low = middle + 1
      else if (start > codePoint) high = middle - 1
      else {
        const delta = word(deltas + middle * 2)
        const range = ranges + middle * 2
        const rangeOffset = word(range)
        // Deltas wrap at 16 bits: code 65 with delta -29, stored as 65507, gives 65572, which the
        // mask cuts to 36.
        if (rangeOffset === 0) return (codePoint + delta) & 0xffff
        // The offset counts in bytes from the place of its own word, not from the start of the
        // table.
        const glyph = word(range + rangeOffset + 2 * (codePoint - start))
        return glyph === 0 ? 0 : (glyph + delta) & 0xffff
      }
    }
    return 0
  }
}

/** Groups over all code points. */
export function cmapFormat12(view: DataView, off: number): CharacterMap {
  // The count is the file's claim; groups past its end are none.
  const groups = Math.min(view.getUint32(off + 12), Math.floor((view.byteLength - off - 16) / 12))
  return (codePoint) => {
    let low = 0
    let high = groups - 1
    while (low <= high) {
      const middle = (low + high) >> 1
      const group = off + 16 + middle * 12
      const start = view.getUint32(group)
      // Groups hold start, end and first glyph, sorted by code: in one from 0x1f600 with glyph
      // 900, 0x1f601 gives 901.
      if (view.getUint32(group + 4) < codePoint) low = middle + 1
      else if (start > codePoint) high = middle - 1
      else return view.getUint32(group + 8) + codePoint - start
    }
    return 0
  }
}
