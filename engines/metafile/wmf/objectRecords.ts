/*
 * Keeps the table of objects that WMF records refer to by slot number. Create records read an
 * object and pass it to addObject, which picks the slot; select records look it up and put it into
 * the player and the drawing state. Since records name slots by number alone, each create record
 * must fill one, even when its data cannot be used. Changes to the current palette end with
 * refreshWmfColors, because the drawing state holds colours that are already resolved.
 */
import { resizePalette } from "../gdi-objects/resizePalette.ts"
import { selectGdiObject } from "../gdi-objects/selectGdiObject.ts"
import type { BrushPattern, GdiObject, GdiRegion, LogFont } from "../replay/GdiObject.ts"
import { decodeAnsi } from "../text/decodeAnsi.ts"
import { refreshWmfColors, selectResolved } from "./colors.ts"
import { dibPattern } from "./dibs.ts"
import type { WmfPlayer } from "./WmfPlayer.ts"
import { withWords, wmfRecordTable, type WmfRecordHandler } from "./wmfRecordFamily.ts"
import { META } from "./wmfRecordTypes.ts"

const BS_PATTERN = 3
/**
 * Its three colour bytes are equal, so swapping red and blue leaves it as it is, and its high byte
 * of 0 keeps it from being taken for a palette index.
 */
const GREY = 0x808080
const RESERVED_ENTRY = 0x01

/** The records that make, select and delete objects. */
export const wmfObjectRecords = wmfRecordTable({
  [META.createPenIndirect]: make(10, (view, at) => ({
    kind: "pen",
    style: view.getUint16(at, true),
    width: view.getInt16(at + 2, true),
    color: view.getUint32(at + 6, true)
  })),
  [META.createBrushIndirect]: make(8, (view, at) => ({
    kind: "brush",
    style: view.getUint16(at, true),
    color: view.getUint32(at + 2, true),
    hatch: view.getUint16(at + 6, true)
  })),
  [META.createFontIndirect]: make(18, (view, at, end) => ({
    kind: "font",
    font: readLogFontA(view, at, end)
  })),
  [META.createPalette]: make(4, (view, at, end) => ({
    kind: "palette",
    entries: readEntries(view, at + 4, end, view.getUint16(at + 2, true))
  })),
  [META.dibCreatePatternBrush]: createDibPatternBrush,
  [META.createPatternBrush]: (p) => addObject(p, { kind: "other" }),
  [META.createRegion]: createRegion,
  [META.selectObject]: withWords(1, (p, slot = 0) => {
    selectObject(p, slot)
  }),
  [META.deleteObject]: withWords(1, (p, slot = 0) => {
    p.objects[slot] = undefined
    // With slots 0 to 4 full, deleting slot 2 sets firstFree to 2, so the next object goes there
    // and the one after it to slot 5. A negative slot must not lower firstFree, or objects would
    // be stored outside the array. A pen or brush that is still selected stays in use, since the
    // player holds its own reference.
    if (slot >= 0) p.firstFree = Math.min(p.firstFree, slot)
  }),
  [META.selectPalette]: withWords(1, (p, slot = 0) => {
    const object = p.objects[slot]
    if (object?.kind !== "palette") return
    // Must come before the refresh, which resolves colours through p.palette.
    p.palette = object
    refreshWmfColors(p)
  }),
  [META.setPalEntries]: (p, dataOff, recEnd) => setPaletteEntries(p, dataOff, recEnd, false),
  [META.animatePalette]: (p, dataOff, recEnd) => setPaletteEntries(p, dataOff, recEnd, true),
  [META.resizePalette]: withWords(1, (p, count = 0) => {
    if (!p.palette) return
    resizePalette(p.palette, Math.max(0, count), p.rCtx.budget)
    refreshWmfColors(p)
  })
})

/** A new object takes the lowest free slot, so one that cannot be read must take its own. */
function addObject(p: WmfPlayer, object: GdiObject): void {
  // Deleting may leave firstFree below slots that are still full, so the loop steps over these.
  while (p.objects[p.firstFree]) p.firstFree++
  p.objects[p.firstFree++] = object
}

function make(
  least: number,
  read: (view: DataView, at: number, end: number) => GdiObject
): WmfRecordHandler {
  // The length check lets the readers take their fixed fields without checks of their own. A
  // record that is too short still takes its slot, as an object that selectObject passes over.
  return (p, dataOff, recEnd) => {
    const fits = dataOff + least <= recEnd
    addObject(p, fits ? read(p.view, dataOff, recEnd) : { kind: "other" })
  }
}

export function selectObject(p: WmfPlayer, slot: number): GdiObject | undefined {
  const object = p.objects[slot]
  if (object?.kind === "pen") {
    // The player keeps the object with its colour as recorded, while the drawing state gets a
    // resolved copy. That lets refreshWmfColors resolve it anew after a change of palette.
    p.pen = object
    selectResolved(p, object)
  } else if (object?.kind === "brush") {
    p.brush = object
    selectResolved(p, object)
  } else if (object?.kind === "font") {
    selectGdiObject(p.rCtx.state, object)
  }
  return object
}

function readLogFontA(view: DataView, at: number, end: number): LogFont {
  // The name takes up to 32 bytes but may be cut short by the record's end. The length is not
  // negative, because make has checked for the 18 bytes before it.
  const name = new Uint8Array(view.buffer, view.byteOffset + at + 18, Math.min(32, end - at - 18))
  const length = name.indexOf(0)
  const charSet = view.getUint8(at + 13)
  return {
    height: view.getInt16(at, true),
    weight: view.getInt16(at + 8, true),
    italic: view.getUint8(at + 10) !== 0,
    underline: view.getUint8(at + 11) !== 0,
    strikeOut: view.getUint8(at + 12) !== 0,
    family: decodeAnsi(length < 0 ? name : name.subarray(0, length), charSet).characters.join(""),
    escapementTenthDeg: view.getInt16(at + 4, true),
    details: {
      width: view.getInt16(at + 2, true),
      charSet,
      quality: view.getUint8(at + 16),
      pitchAndFamily: view.getUint8(at + 17)
    }
  }
}

function createDibPatternBrush(p: WmfPlayer, dataOff: number, recEnd: number): void {
  // 4 bytes of style and usage, then the 40 bytes that readDib needs at least.
  if (dataOff + 44 > recEnd) {
    addObject(p, { kind: "other" })
    return
  }
  const style = p.view.getUint16(dataOff, true)
  const usage = p.view.getUint16(dataOff + 2, true)
  const pattern: BrushPattern | null = dibPattern(
    p,
    dataOff + 4,
    recEnd,
    usage,
    style === BS_PATTERN
  )
  // Without a readable bitmap this becomes a solid grey brush, which can still be selected.
  addObject(p, { kind: "brush", style: pattern ? 6 : 0, color: GREY, hatch: 0, pattern })
}

/** Always adds a region, even an empty one, so that later slots stay right. */
function createRegion(p: WmfPlayer, dataOff: number, recEnd: number): void {
  const rects: GdiRegion["rects"][number][] = []
  const { view } = p
  if (dataOff + 22 <= recEnd) {
    const scans = view.getUint16(dataOff + 10, true)
    let at = dataOff + 22
    for (let scan = 0; scan < scans && at + 8 <= recEnd; scan++) {
      const edges = view.getUint16(at, true)
      const top = view.getInt16(at + 2, true)
      const bottom = view.getInt16(at + 4, true)
      at += 6
      // Edges come in pairs of left and right. Four edges 10, 20, 30, 40 in a scan from 0 to 5
      // give the rectangles [10, 0, 20, 5] and [30, 0, 40, 5].
      for (let edge = 0; edge + 1 < edges && at + 4 <= recEnd; edge += 2, at += 4) {
        const left = view.getInt16(at, true)
        const right = view.getInt16(at + 2, true)
        if (right > left && bottom > top) rects.push([left, top, right, bottom])
      }
      // Steps over the word that closes each scan behind its edges.
      at += 2
    }
    const [left, top, right, bottom] = [14, 16, 18, 20].map((offset) =>
      view.getInt16(dataOff + offset, true)
    ) as [number, number, number, number]
    // A region without scans is its bounding box, unless that is empty.
    if (scans === 0 && right > left && bottom > top) rects.push([left, top, right, bottom])
  }
  addObject(p, { kind: "region", rects })
}

function readEntries(view: DataView, at: number, end: number, count: number): number[] {
  // The count is cut to what the record holds: 256 entries announced with 40 bytes left give 10.
  const fits = Math.min(count, Math.max(0, (end - at) >> 2))
  return Array.from({ length: fits }, (_, index) => view.getUint32(at + index * 4, true))
}

/** Animation changes only the entries that are reserved for it. */
function setPaletteEntries(p: WmfPlayer, dataOff: number, recEnd: number, animate: boolean): void {
  const entries = p.palette?.entries
  if (!entries || dataOff + 4 > recEnd) return
  const start = p.view.getUint16(dataOff, true)
  const changed = readEntries(p.view, dataOff + 4, recEnd, p.view.getUint16(dataOff + 2, true))
  for (const [index, entry] of changed.entries()) {
    const old = entries[start + index]
    // Entries past the palette's end are dropped, so it does not grow: 10 entries from 250 on
    // change just 250 to 255 in a palette of 256. The array is changed in place, so the object in
    // its slot changes too.
    if (old === undefined || (animate && !((old >>> 24) & RESERVED_ENTRY))) continue
    entries[start + index] = entry
  }
  refreshWmfColors(p)
}
