/*
 * Gathers what a face says about its names, weight and units from the tables head, maxp, OS/2 and
 * name. A face without the tables or values that text needs gives null, while a missing or short
 * OS/2 or name table only leads to defaults or empty names. Lengths are checked before fields are
 * read, because a DataView throws when read beyond its end.
 */
import type { ParsedFont } from "../ParsedFont.ts"
import { readFontTables, type FontTable } from "./fontTables.ts"
import { hasContextualAlternates } from "./letterFeatures.ts"

export type FaceRecord = Pick<
  ParsedFont,
  "fontFamily" | "preferredFamily" | "fsSelection" | "macStyle" | "weight"
> & { readonly unitsPerEm: number; readonly hasContextualAlternates: boolean }

const NAME = { family: 1, preferredFamily: 16 } as const
const MACINTOSH = 1
/** Real faces have some dozens; a hostile one could claim 65,535 long ones. */
const MOST_NAMES = 200
const LONGEST_NAME = 255
const BOLD = 700
const REGULAR = 400

/** What the face that starts at `start` says about itself, or null when it lacks what text needs. */
export function readFaceRecord(view: DataView, start: number): FaceRecord | null {
  const tables = readFontTables(view, start)
  const head = tables.get("head")
  const maxp = tables.get("maxp")
  if (!head || !maxp || !tables.has("hmtx") || !tables.has("cmap")) return null
  // These lengths cover the fields read at 18 and 44 of head and at 4 of maxp, the number of
  // glyphs.
  if (head.length < 54 || maxp.length < 6 || view.getUint16(maxp.offset + 4) === 0) return null
  const unitsPerEm = view.getUint16(head.offset + 18)
  if (unitsPerEm < 16 || unitsPerEm > 16_384) return null
  const macStyle = view.getUint16(head.offset + 44)
  const os2 = tables.get("OS/2")
  // A weight of 0 counts as none, and the bold bit of macStyle decides. Without OS/2 there is no
  // fsSelection at all; with one that is too short it is 0.
  return {
    unitsPerEm,
    hasContextualAlternates: hasContextualAlternates(view, start),
    macStyle,
    weight: (os2 && wordOf(view, os2, 4)) || (macStyle & 1 ? BOLD : REGULAR),
    ...(os2 && { fsSelection: wordOf(view, os2, 62) }),
    ...readFamilyNames(view, tables.get("name"))
  }
}

function readFamilyNames(view: DataView, table: FontTable | undefined) {
  const fontFamily: Record<string, string> = {}
  const preferredFamily: Record<string, string> = {}
  if (!table || table.length < 6) return { fontFamily, preferredFamily }
  const strings = table.offset + view.getUint16(table.offset + 4)
  const end = table.offset + table.length
  // Only records that fit count: a table of 30 bytes has room for (30 - 6) / 12 = 2, whatever it
  // claims.
  const count = Math.min(view.getUint16(table.offset + 2), Math.floor((table.length - 6) / 12))
  for (let i = 0, found = 0; i < count && found < MOST_NAMES; i++) {
    const record = table.offset + 6 + i * 12
    const id = view.getUint16(record + 6)
    if (id !== NAME.family && id !== NAME.preferredFamily) continue
    const start = strings + view.getUint16(record + 10)
    const length = view.getUint16(record + 8)
    if (start + length > end || length === 0) continue
    const platform = view.getUint16(record)
    const language = `${platform}/${view.getUint16(record + 4)}`
    const names = id === NAME.family ? fontFamily : preferredFamily
    // The first name of a language, keyed like "3/1033", wins. Later ones aren't decoded but still
    // count towards MOST_NAMES.
    names[language] ??= readText(view, start, length, platform === MACINTOSH ? 1 : 2)
    found++
  }
  return { fontFamily, preferredFamily }
}

function readText(view: DataView, start: number, length: number, width: 1 | 2): string {
  // An odd last byte is dropped, and the limit is in characters: 600 bytes of width 2 give 255,
  // not 300.
  const units = Math.min(Math.floor(length / width), LONGEST_NAME)
  const codes = Array.from({ length: units }, (_, i) =>
    width === 2 ? view.getUint16(start + i * 2) : view.getUint8(start + i)
  )
  return String.fromCharCode(...codes)
}

/** 0 for a field that an older or shorter table lacks. */
function wordOf(view: DataView, table: FontTable, at: number): number {
  // fsSelection at 62 needs a table of at least 64 bytes.
  return at + 2 <= table.length ? view.getUint16(table.offset + at) : 0
}
