/*
 * Fills and changes the table of GDI objects, which the records address by index. Makers read an
 * object out of the record and store it; selecting hands it to the drawing state. Palettes have
 * their own select record, and changes to their entries are followed by a refresh of the colours
 * in the state. Counts found in a record are cut to the bytes that are there before anything is
 * read.
 */
import { refreshPaletteColors } from "../gdi-objects/colorRefs.ts"
import { paletteColors } from "../gdi-objects/paletteColors.ts"
import { resizePalette } from "../gdi-objects/resizePalette.ts"
import { selectGdiObject } from "../gdi-objects/selectGdiObject.ts"
import { stockObjects } from "../gdi-objects/stockObjects.ts"
import { parsePatternBrush } from "../pens/parsePatternBrush.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import type { GdiObject, GdiPalette, LogFont } from "../replay/GdiObject.ts"
import { recordFamily, type EmfRecordHandler } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

/**
 * Indices from here on name built-in objects: 0x80000008 is stock object 8. Lower ones are looked
 * up in the table.
 */
const STOCK = 0x80000000
const NULL_BRUSH = 1
const NULL_PEN = 5
/** GDI takes no more lengths for the dashes and gaps of a pen. */
const MOST_DASHES = 16
const DIB_PAL_COLORS = 1
/** What a pattern brush paints whose bitmap cannot be read. */
const UNREADABLE = 0x808080

/** The records that make, select and delete pens, brushes, fonts and palettes. */
export const handleEmfObjectRecord = recordFamily({
  [EMR.selectObject]: (rCtx, dataOff, recSize) => {
    if (recSize < 12) return
    const index = rCtx.view.getUint32(dataOff, true)
    const object = index >= STOCK ? stockObjects.get(index - STOCK) : rCtx.gdiObjects.get(index)
    // An index without an object keeps the current selection, and a palette is left to
    // `selectPalette`.
    if (object && object.kind !== "palette") selectGdiObject(rCtx.state, object)
  },
  [EMR.deleteObject]: (rCtx, dataOff, recSize) => {
    if (recSize >= 12) rCtx.gdiObjects.delete(rCtx.view.getUint32(dataOff, true))
  },
  [EMR.createPen]: make(28, (view, at) => ({
    kind: "pen",
    style: view.getUint32(at, true),
    width: view.getInt32(at + 4, true),
    color: view.getUint32(at + 12, true)
  })),
  [EMR.extCreatePen]: make(52, readExtPen),
  [EMR.createBrushIndirect]: make(24, (view, at) => ({
    kind: "brush",
    style: view.getUint32(at, true),
    color: view.getUint32(at + 4, true),
    hatch: view.getUint32(at + 8, true)
  })),
  [EMR.createMonoBrush]: makePatternBrush(true),
  [EMR.createDibPatternBrushPt]: makePatternBrush(false),
  [EMR.extCreateFontIndirectW]: make(104, (view, at) => ({
    kind: "font",
    font: readLogFontW(view, at)
  })),
  [EMR.createPalette]: make(16, (view, at) => ({
    kind: "palette",
    entries: readEntries(view, at + 4, view.getUint16(at + 2, true))
  })),
  [EMR.selectPalette]: (rCtx, dataOff, recSize) => {
    // An index that holds another kind of object counts as no palette.
    const palette = recSize >= 12 ? paletteAt(rCtx, rCtx.view.getUint32(dataOff, true)) : null
    if (palette) selectGdiObject(rCtx.state, palette)
  },
  [EMR.setPaletteEntries]: (rCtx, dataOff, recSize) => {
    // The header of 8 bytes, then palette index, first entry and count.
    if (recSize < 20) return
    const { view } = rCtx
    const palette = paletteAt(rCtx, view.getUint32(dataOff, true))
    const start = view.getUint32(dataOff + 4, true)
    const entries = readEntries(view, dataOff + 12, view.getUint32(dataOff + 8, true))
    for (const [index, entry] of entries.entries()) {
      // Entries past the end are dropped, since this record does not make a palette longer. With 4
      // colours, a start of 3 and 3 new entries, just the colour at 3 changes.
      if (palette && start + index < palette.entries.length) palette.entries[start + index] = entry
    }
    refreshPaletteColors(rCtx.state)
  },
  [EMR.resizePalette]: (rCtx, dataOff, recSize) => {
    if (recSize < 16) return
    const palette = paletteAt(rCtx, rCtx.view.getUint32(dataOff, true))
    // The count comes from the file, so it is held to 65535 before the palette is resized.
    const count = Math.min(rCtx.view.getUint32(dataOff + 4, true), 0xffff)
    if (!palette) return
    resizePalette(palette, count, rCtx.budget)
    refreshPaletteColors(rCtx.state)
  }
})

/** For records that begin with the index of the object that they make. */
function make(
  leastSize: number,
  read: (view: DataView, at: number) => GdiObject
): EmfRecordHandler {
  // `leastSize` includes the header of 8 bytes and the index of 4, so a pen of 16 bytes needs 28.
  // An object already at that index is replaced.
  return ({ view, gdiObjects }, dataOff, recSize) => {
    if (recSize < leastSize) return
    gdiObjects.set(view.getUint32(dataOff, true), read(view, dataOff + 4))
  }
}

/**
 * The 16 bytes skipped first are offsets and sizes of a bitmap, which are not read here. A pen
 * with a null brush paints nothing, so it takes the style of the null pen whatever its own style
 * says.
 */
function readExtPen(view: DataView, at: number): GdiObject {
  const pen = at + 16
  const style = view.getUint32(pen, true)
  const brushStyle = view.getUint32(pen + 8, true)
  // Cuts the claimed number of dash lengths to the whole 4-byte values that remain: a claim of
  // 1000 with 8 bytes left gives 2.
  const given = Math.min(view.getUint32(pen + 20, true), (view.byteLength - pen - 24) >> 2)
  const count = Math.min(given, MOST_DASHES)
  return {
    kind: "pen",
    style: brushStyle === NULL_BRUSH ? NULL_PEN : style,
    width: view.getUint32(pen + 4, true),
    color: view.getUint32(pen + 12, true),
    extended: true,
    userStyle: Array.from({ length: Math.max(0, count) }, (_, index) =>
      view.getInt32(pen + 24 + index * 4, true)
    )
  }
}

/**
 * Serves both kinds of pattern brush; `mono` tells the parser which it is. Nothing is stored for a
 * record under 32 bytes.
 */
function makePatternBrush(mono: boolean): EmfRecordHandler {
  return ({ view, gdiObjects, state, budget }, dataOff, recSize) => {
    if (recSize < 32) return
    const usage = view.getUint32(dataOff + 4, true)
    // With this usage the colour table of the bitmap holds indices into the selected palette, so
    // the colours are looked up now, with the palette in force as the brush is made.
    const colors =
      usage === DIB_PAL_COLORS
        ? paletteColors(view, view.getUint32(dataOff + 8, true), state.palette)
        : null
    const pattern = parsePatternBrush(view, 0, dataOff, mono, budget, colors)
    // Style 3 is a pattern. Without one the brush becomes solid, style 0, and paints the grey set
    // as its colour.
    const style = pattern ? 3 : 0
    const brush = { kind: "brush", style, color: UNREADABLE, hatch: 0, pattern } as const
    gdiObjects.set(view.getUint32(dataOff, true), brush)
  }
}

function paletteAt(rCtx: ReplayContext, index: number): GdiPalette | null {
  const object = rCtx.gdiObjects.get(index)
  return object?.kind === "palette" ? object : null
}

/**
 * Each entry takes 4 bytes, so a claim of 100 with 10 bytes left reads 2. A start past the end
 * gives an empty list.
 */
function readEntries(view: DataView, at: number, count: number): number[] {
  const fits = Math.min(count, Math.max(0, (view.byteLength - at) >> 2))
  return Array.from({ length: fits }, (_, index) => view.getUint32(at + index * 4, true))
}

/**
 * The face name starts at byte 28 and has at most 32 UTF-16 units; it ends at a zero, or earlier
 * where the data stops. The fields before it are read unchecked, so the caller must make sure that
 * 28 bytes are there.
 */
export function readLogFontW(view: DataView, at: number): LogFont {
  const codes: number[] = []
  for (let i = 0; i < 32 && at + 30 + i * 2 <= view.byteLength; i++) {
    const code = view.getUint16(at + 28 + i * 2, true)
    if (code === 0) break
    codes.push(code)
  }
  return {
    height: view.getInt32(at, true),
    weight: view.getInt32(at + 16, true),
    italic: view.getUint8(at + 20) !== 0,
    underline: view.getUint8(at + 21) !== 0,
    strikeOut: view.getUint8(at + 22) !== 0,
    family: String.fromCharCode(...codes),
    escapementTenthDeg: view.getInt32(at + 8, true),
    details: {
      width: view.getInt32(at + 4, true),
      charSet: view.getUint8(at + 23),
      quality: view.getUint8(at + 26),
      pitchAndFamily: view.getUint8(at + 27)
    }
  }
}
