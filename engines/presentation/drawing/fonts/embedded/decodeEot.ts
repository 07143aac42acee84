import { viewOf } from "../files/fontTables.ts"
import { decompressMicroTypeExpress } from "./decompressMicroTypeExpress.ts"
import { EotDecodeError } from "./EotDecodeError.ts"

const MAGIC = 0x504c
const SMALLEST_HEADER = 82
const FLAG = { compressed: 0x4, xorEncoded: 0x1000_0000 } as const
const XOR_KEY = 0x50
/** What the font's licence allows. Where it says several things, the freest holds. */
const RIGHT = { restricted: 0x2, previewAndPrint: 0x4, editing: 0x8 } as const

/** The TrueType font in an Embedded OpenType file. */
export function decodeEot(file: Uint8Array): Uint8Array {
  const view = viewOf(file)
  if (file.length < SMALLEST_HEADER || view.getUint16(34, true) !== MAGIC) {
    throw new EotDecodeError("This is no Embedded OpenType font.")
  }
  const rights = view.getUint16(32, true)
  if (rights & RIGHT.restricted && !(rights & (RIGHT.previewAndPrint | RIGHT.editing))) {
    throw new EotDecodeError("The font may not be embedded.")
  }
  // Names of any length stand between the header and the font, which ends the file.
  const length = view.getUint32(4, true)
  if (length > file.length - SMALLEST_HEADER) {
    throw new EotDecodeError("The font data does not fit the file.")
  }
  const flags = view.getUint32(12, true)
  const stored = file.subarray(file.length - length)
  const data = flags & FLAG.xorEncoded ? stored.map((byte) => byte ^ XOR_KEY) : stored
  return flags & FLAG.compressed ? decompressMicroTypeExpress(data) : data.slice()
}

/** Whether whoever has the font in a document may show and print that, but not edit it. Of a file that decodes. */
export function isForPreviewAndPrint(file: Uint8Array): boolean {
  const rights = viewOf(file).getUint16(32, true)
  return (rights & RIGHT.previewAndPrint) !== 0 && (rights & RIGHT.editing) === 0
}
