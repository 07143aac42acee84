import { decodeDibToImageData, readDibHeader } from "../codecs/decodeDib.ts"
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { paletteColors } from "../gdi-objects/paletteColors.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

const DIB_PAL_COLORS = 1

/** The bitmap of a record, or null when it has none. Offsets count from `offset`, where the record begins. */
export function readSource(
  rCtx: ReplayContext,
  offset: number,
  offBmi: number,
  cbBmi: number,
  offBits: number,
  cbBits: number,
  usage: number,
  rawAlpha: boolean
): DecodedPicture | null {
  if (!offBmi || !cbBmi || !offBits || !cbBits) return null
  const { view, budget, state } = rCtx
  const bmi = offset + offBmi
  const header = readDibHeader(view, bmi)
  if (!header || !budget.takePixels(header.width * header.height)) return null
  const colors = usage === DIB_PAL_COLORS ? paletteColors(view, bmi, state.palette) : null
  return decodeDibToImageData(view, bmi, offset + offBits, cbBits, colors, rawAlpha)
}
