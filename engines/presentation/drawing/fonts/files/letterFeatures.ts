import { readFontTables, readTag, writeTag } from "./fontTables.ts"

/** Tags that no program knows, at the same places in the alphabet. */
const UNKNOWN = new Map([
  ["liga", "lig0"],
  ["clig", "cli0"]
])

/**
 * PowerPoint joins no letters, but browsers and rasterisers do wherever a font can: "tt" in Carlito is 5 %
 * narrower then. Under an unknown name nobody applies them. Arabic needs ligatures and keeps its own.
 */
export function dropLigatures(view: DataView, start: number): void {
  for (const place of featurePlaces(view, start)) {
    const tag = UNKNOWN.get(readTag(view, place))
    if (tag) writeTag(view, place, tag)
  }
}

/** Whether signs change their shape with what stands around them, as "->" becomes an arrow. */
export function hasContextualAlternates(view: DataView, start: number): boolean {
  return featurePlaces(view, start).some((place) => readTag(view, place) === "calt")
}

/** Where the names of the features stand that replace glyphs. */
function featurePlaces(view: DataView, start: number): readonly number[] {
  const table = readFontTables(view, start).get("GSUB")
  if (!table || table.length < 10) return []
  const list = view.getUint16(table.offset + 6)
  if (list + 2 > table.length) return []
  const count = view.getUint16(table.offset + list)
  const room = Math.floor((table.length - list - 2) / 6)
  return Array.from({ length: Math.min(count, room) }, (_, i) => table.offset + list + 2 + i * 6)
}
