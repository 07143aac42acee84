/*
 * Decodes a band of rows as if it were a bitmap of its own. Header and bits may lie apart in the
 * record, so they are joined in a new buffer, where the height can be changed without touching the
 * metafile. Missing parts, ranges beyond the file and an exhausted pixel budget give null.
 */
import { decodeDibToImageData, readDibHeader } from "../codecs/decodeDib.ts"
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { paletteColors } from "../gdi-objects/paletteColors.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

const DIB_PAL_COLORS = 1

/** Some rows of a bitmap, whose header tells of all of them. */
export function readBand(
  rCtx: ReplayContext,
  offBmi: number,
  cbBmi: number,
  offBits: number,
  cbBits: number,
  usage: number,
  scans: number
): DecodedPicture | null {
  const { view } = rCtx
  if (!(offBmi > 0 && cbBmi >= 40 && offBits > 0 && cbBits > 0 && scans > 0)) return null
  if (offBmi + cbBmi > view.byteLength || offBits + cbBits > view.byteLength) return null
  const bytes = new Uint8Array(view.buffer, view.byteOffset, view.byteLength)
  const joined = new Uint8Array(cbBmi + cbBits)
  joined.set(bytes.subarray(offBmi, offBmi + cbBmi))
  joined.set(bytes.subarray(offBits, offBits + cbBits), cbBmi)
  const copy = new DataView(joined.buffer)
  // The sign tells the order of rows and must survive: a height of -200 with 16 scans becomes -16.
  copy.setInt32(8, copy.getInt32(8, true) < 0 ? -scans : scans, true)
  const header = readDibHeader(copy, 0)
  if (!header || !rCtx.budget.takePixels(header.width * header.height)) return null
  const colors = usage === DIB_PAL_COLORS ? paletteColors(copy, 0, rCtx.state.palette) : null
  return decodeDibToImageData(copy, 0, cbBmi, cbBits, colors)
}
