/*
 * Unpacks a MicroType Express file into a plain TrueType font. The header says where the blocks
 * begin, and the first block, once decompressed, is a font whose glyphs are in compact form. Its
 * glyphs are rebuilt together with a new table of their places, the hinting tables are dropped,
 * and the rest is copied into a new file with fresh checksums. Data that does not fit ends in an
 * EotDecodeError.
 */
import { checkSum, pinModifiedTime } from "../files/checkSum.ts"
import { readFontTables, viewOf } from "../files/fontTables.ts"
import { writeFontFile } from "../files/writeFontFile.ts"
import { decompressLzcomp } from "./decompressLzcomp.ts"
import { EotDecodeError } from "./EotDecodeError.ts"
import { rebuildGlyphs } from "./rebuildGlyphs.ts"

const MTX_VERSION = 3
const MTX_HEADER_SIZE = 10
const TRUE_TYPE = 0x00010000
/** They fit outlines to pixels, and some are packed in ways of their own. */
const HINTING_TABLES = new Set(["cvt ", "fpgm", "prep", "hdmx", "VDMX", "LTSH", "gasp"])

/** A TrueType font out of what MicroType Express made of it. Its hinting is left behind. */
export function decompressMicroTypeExpress(data: Uint8Array): Uint8Array {
  if (data.length > 0 && data[0] !== MTX_VERSION) {
    throw new EotDecodeError(`Unsupported MicroType Express version ${data[0]}.`)
  }
  const block2 = offsetAt(data, 4)
  const block3 = offsetAt(data, 7)
  // Data shorter than ten bytes gives NaN for a place, and every comparison with NaN is false, so
  // it is refused here too, even when it is empty.
  if (!(MTX_HEADER_SIZE <= block2 && block2 <= block3 && block3 <= data.length)) {
    throw new EotDecodeError("The MicroType Express blocks do not fit the data.")
  }
  return ctfToTrueType(decompressLzcomp(data.subarray(MTX_HEADER_SIZE, block2)))
}

/** NaN when the data is too short for it. */
function offsetAt(data: Uint8Array, at: number): number {
  return data[at]! * 65_536 + data[at + 1]! * 256 + data[at + 2]!
}

function ctfToTrueType(ctf: Uint8Array): Uint8Array {
  const view = viewOf(ctf)
  const tables = readFontTables(view)
  const contentOf = (tag: string, length = 0) => {
    const table = tables.get(tag)
    if (!table || table.length < length) {
      throw new EotDecodeError(`The font's "${tag}" table is missing or too short.`)
    }
    return ctf.slice(table.offset, table.offset + table.length)
  }
  const glyphCount = viewOf(contentOf("maxp", 6)).getUint16(4)
  const head = contentOf("head", 54)
  // Must agree with the four-byte places that rebuildGlyphs writes, and must come before the
  // checksums are taken. The table is a copy, so the input stays as it was.
  viewOf(head).setInt16(50, 1) // Long places of glyphs.
  const rebuilt = new Map([
    ["head", head],
    ...Object.entries(rebuildGlyphs(contentOf("glyf"), glyphCount))
  ])
  const font = writeFontFile(
    TRUE_TYPE,
    [...tables.keys()]
      .filter((tag) => !HINTING_TABLES.has(tag))
      .map((tag) => {
        // The stored "loca" gives no more than its tag, as its content is replaced.
        const bytes = rebuilt.get(tag) ?? contentOf(tag)
        return { tag, bytes, checkSum: checkSum(viewOf(bytes), 0, bytes.length) }
      })
  )
  pinModifiedTime(font)
  return font
}
