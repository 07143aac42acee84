/*
 * Turns the tables of one TrueType font into a single record of measures, names and lookups. The
 * tables are found first, and a required one that is absent or too short ends the work with null
 * before a measure is read. Fields of optional tables fall back to 0 or to empty arrays. Outlines
 * and advances are not read up front: the returned functions close over the view and read it on
 * each call, and the program bytes share its buffer, so the file's bytes must stay unchanged while
 * the face is in use.
 */
import { chooseCharacterMap, type CharacterMap } from "./characterMaps.ts"
import { readHdmx, readVdmx, type DeviceHeight, type DeviceWidths } from "./deviceTables.ts"
import { readGlyph, type GlyphRecord } from "./readGlyph.ts"
import { readNames, type FaceNames } from "./readNames.ts"
import { readTables, type FontTable } from "./readTables.ts"

/** One face of a font file. Its measures are in font units. */
export interface TrueTypeFace extends FaceNames {
  readonly unitsPerEm: number
  /** The box around all glyphs. */
  readonly head: {
    readonly xMin: number
    readonly yMin: number
    readonly xMax: number
    readonly yMax: number
  }
  readonly numGlyphs: number
  /**
   * From OS/2; when that gives 0, the bold flag of head decides between 700 and 400.
   */
  readonly weight: number
  readonly isItalic: boolean
  readonly xAvgCharWidth: number
  readonly winAscent: number
  /**
   * Unsigned and counted downward, unlike hheaDescender, which keeps its sign.
   */
  readonly winDescent: number
  readonly hheaAscender: number
  readonly hheaDescender: number
  /** Upward from the baseline to the upper edge of the line. */
  readonly underlinePosition: number
  readonly underlineThickness: number
  readonly strikeoutPosition: number
  readonly strikeoutThickness: number
  readonly gasp: readonly GaspRange[]
  readonly vdmx: readonly DeviceHeight[] | null
  readonly hdmx: DeviceWidths
  readonly programs: FacePrograms
  readonly isSymbol: boolean
  readonly glyphIndex: CharacterMap
  hMetrics(glyph: number): GlyphMetrics
  /** Null for a glyph without an outline. */
  glyph(index: number): GlyphRecord | null
}

interface GaspRange {
  /**
   * The range includes this size itself.
   */
  readonly maxPpem: number
  readonly behavior: number
}

interface GlyphMetrics {
  readonly advance: number
  readonly leftSideBearing: number
}

/** What fits the outlines to the pixels. */
export interface FacePrograms {
  /**
   * HintedSize runs this before prep; when it fails, no glyph program runs at that size.
   */
  readonly fpgm: Uint8Array
  readonly prep: Uint8Array
  /**
   * In font units; HintedSize scales them to 64ths of a pixel.
   */
  readonly cvt: Int16Array
  readonly maxStorage: number
  readonly maxTwilightPoints: number
  readonly maxFunctionDefs: number
  readonly maxStackElements: number
}

const BOLD = 700
const NORMAL = 400

/** The face that starts at `offset`, or null when it lacks what text needs. */
export function parseTrueTypeFace(view: DataView, offset: number): TrueTypeFace | null {
  const tables = readTables(view, offset)
  const head = tables?.get("head")
  const maxp = tables?.get("maxp")
  const hhea = tables?.get("hhea")
  const hmtx = tables?.get("hmtx")
  const loca = tables?.get("loca")
  const glyf = tables?.get("glyf")
  if (!tables || !head || !maxp || !hhea || !hmtx || !loca || !glyf) return null
  // These lengths cover the fixed fields read below without a check of their own. The last one of
  // hhea, at 34, takes two bytes and so needs 36.
  if (head.length < 54 || maxp.length < 6 || hhea.length < 36) return null
  const unitsPerEm = view.getUint16(head.offset + 18)
  const numGlyphs = view.getUint16(maxp.offset + 4)
  // Scales are made by dividing by unitsPerEm, so a 0 would turn them into Infinity.
  if (unitsPerEm === 0 || numGlyphs === 0) return null
  // Bit 0 marks a bold face and bit 1 an italic one. The italic bit is the sole source of
  // isItalic, while the bold bit counts only without a weight from OS/2.
  const macStyle = view.getUint16(head.offset + 44)
  const os2 = tables.get("OS/2")
  const post = tables.get("post")
  const map = chooseCharacterMap(view, tables.get("cmap"))
  // Any value but 0 in this field of head means that loca has entries of four bytes.
  const glyphPlace = glyphPlaces(view, loca, view.getInt16(head.offset + 50) !== 0)
  return {
    ...readNames(view, tables.get("name")),
    unitsPerEm,
    head: {
      xMin: view.getInt16(head.offset + 36),
      yMin: view.getInt16(head.offset + 38),
      xMax: view.getInt16(head.offset + 40),
      yMax: view.getInt16(head.offset + 42)
    },
    numGlyphs,
    weight: wordOf(view, os2, 4) || (macStyle & 1 ? BOLD : NORMAL),
    isItalic: (macStyle & 2) !== 0,
    xAvgCharWidth: signedOf(view, os2, 2),
    winAscent: wordOf(view, os2, 74),
    winDescent: wordOf(view, os2, 76),
    hheaAscender: view.getInt16(hhea.offset + 4),
    hheaDescender: view.getInt16(hhea.offset + 6),
    underlinePosition: signedOf(view, post, 8),
    underlineThickness: signedOf(view, post, 10),
    strikeoutPosition: signedOf(view, os2, 28),
    strikeoutThickness: signedOf(view, os2, 26),
    gasp: readGasp(view, tables.get("gasp")),
    vdmx: readVdmx(view, tables.get("VDMX")),
    hdmx: readHdmx(view, tables.get("hdmx"), numGlyphs),
    programs: {
      fpgm: bytesOf(view, tables.get("fpgm")),
      prep: bytesOf(view, tables.get("prep")),
      cvt: readCvt(view, tables.get("cvt ")),
      maxTwilightPoints: wordOf(view, maxp, 16),
      maxStorage: wordOf(view, maxp, 18),
      maxFunctionDefs: wordOf(view, maxp, 20),
      maxStackElements: wordOf(view, maxp, 24)
    },
    isSymbol: map.isSymbol,
    glyphIndex: map.glyphOf,
    hMetrics: horizontalMetrics(view, hmtx, view.getUint16(hhea.offset + 34)),
    // Places in loca count from the start of glyf, so its offset is added before the read. An
    // index past the last glyph, or an outline that would run out of glyf, gives null.
    glyph: (index) => {
      const place = index < numGlyphs ? glyphPlace(index) : null
      if (!place || place.end > glyf.length) return null
      return readGlyph(view, glyf.offset + place.start, glyf.offset + place.end)
    }
  }
}

/**
 * Returns a lookup of where a glyph's data starts and ends. A glyph ends where the next one
 * starts, so two neighbouring entries are read, and loca has one entry more than there are glyphs.
 */
function glyphPlaces(view: DataView, loca: FontTable, isLong: boolean) {
  const size = isLong ? 4 : 2
  const read = (index: number) => {
    const at = loca.offset + index * size
    // Two-byte entries hold half the place: 150 stands for byte 300.
    return isLong ? view.getUint32(at) : view.getUint16(at) * 2
  }
  // Both entries must lie in loca. With two-byte entries, glyph 3 reads bytes 6 to 9 and needs (3
  // + 2) * 2 = 10.
  return (index: number) =>
    (index + 2) * size > loca.length ? null : { start: read(index), end: read(index + 1) }
}

/** The last glyphs may share the advance of the one before them. */
function horizontalMetrics(view: DataView, hmtx: FontTable, longMetrics: number) {
  // A full record takes four bytes, so a short table lowers the count that hhea gives.
  const long = Math.min(longMetrics, Math.floor(hmtx.length / 4))
  return (glyph: number): GlyphMetrics => {
    // Without a full record the index below would be -1 and read ahead of the table.
    if (long === 0) return { advance: 0, leftSideBearing: 0 }
    const last = hmtx.offset + Math.min(glyph, long - 1) * 4
    // After the full records come bare bearings of two bytes. With 3 full records, glyph 5 has the
    // advance of glyph 2 and its bearing at 3 * 4 + (5 - 3) * 2 = 16.
    const short = long * 4 + (glyph - long) * 2
    const bearing = glyph < long ? last + 2 : hmtx.offset + short
    const hasBearing = glyph < long || short + 2 <= hmtx.length
    return {
      advance: view.getUint16(last),
      leftSideBearing: hasBearing ? view.getInt16(bearing) : 0
    }
  }
}

function readGasp(view: DataView, table: FontTable | undefined): readonly GaspRange[] {
  if (!table || table.length < 4) return []
  // Four bytes of header, then four for each range; a table of 22 bytes has room for 4 ranges,
  // whatever its count says.
  const count = Math.min(view.getUint16(table.offset + 2), (table.length - 4) >> 2)
  return Array.from({ length: count }, (_, index) => ({
    maxPpem: view.getUint16(table.offset + 4 + index * 4),
    behavior: view.getUint16(table.offset + 6 + index * 4)
  }))
}

function readCvt(view: DataView, table: FontTable | undefined): Int16Array {
  if (!table) return new Int16Array()
  // Read value by value, since the file is big-endian and an Int16Array laid over it would use the
  // machine's byte order. An odd last byte is dropped.
  return Int16Array.from({ length: table.length >> 1 }, (_, index) =>
    view.getInt16(table.offset + index * 2)
  )
}

function bytesOf(view: DataView, table: FontTable | undefined): Uint8Array {
  // A window on the file, not a copy. The view may itself start inside its buffer, hence the added
  // byteOffset.
  return table
    ? new Uint8Array(view.buffer, view.byteOffset + table.offset, table.length)
    : new Uint8Array()
}

/** 0 for a field that an older or shorter table lacks. */
function wordOf(view: DataView, table: FontTable | undefined, at: number): number {
  return table && at + 2 <= table.length ? view.getUint16(table.offset + at) : 0
}

function signedOf(view: DataView, table: FontTable | undefined, at: number): number {
  // Shifting up and back spreads bit 15 as the sign: 65436 becomes -100.
  return (wordOf(view, table, at) << 16) >> 16
}
