/*
 * Makes a brush pattern of the bitmap in a record. Where `mono` is set, bits that decodeMonoBits
 * can read are decoded at once; all else goes to bitmapPattern, which reads just the header and
 * leaves the pixels to the first call of tile().
 */
import { decodeDibToImageData, readDibHeader } from "../codecs/decodeDib.ts"
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { decodeMonoBits } from "../codecs/decodeMonoBits.ts"
import type { BrushPattern, PixelTile } from "../replay/GdiObject.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"

/** What a pixel of a bitmap costs beside one that is only painted. */
const DECODING = 6

/** The pattern of a record that makes a pattern brush, or null when it cannot be read. */
export function parsePatternBrush(
  view: DataView,
  offset: number,
  dataOff: number,
  mono: boolean,
  budget: WorkBudget,
  paletteColors?: readonly number[] | null
): BrushPattern | null {
  // Six 32-bit fields are needed; the last one read starts at 20 and ends at 24.
  if (dataOff + 24 > view.byteLength) return null
  const bmi = offset + view.getUint32(dataOff + 8, true)
  const bits = offset + view.getUint32(dataOff + 16, true)
  const monoBits = mono ? decodeMonoBits(view, bmi, bits) : null
  if (monoBits) return { kind: "mono", ...monoBits }
  const length = view.getUint32(dataOff + 20, true)
  return bitmapPattern(view, bmi, bits, length, budget, paletteColors)
}

export function bitmapPattern(
  view: DataView,
  bmiOffset: number,
  bitsOffset: number,
  bitsLength: number,
  budget: WorkBudget,
  paletteColors?: readonly number[] | null
): BrushPattern | null {
  const header = readDibHeader(view, bmiOffset)
  if (!header) return null
  let decoded: PixelTile | null | undefined
  const decode = () => {
    // Asked before decoding, by the size in the header: 8192 × 4096 pixels count as 201,326,592.
    if (!budget.takePixels(header.width * header.height * DECODING)) return null
    const picture = decodeDibToImageData(view, bmiOffset, bitsOffset, bitsLength, paletteColors)
    return picture && pixelTile(picture)
  }
  // Undefined means not yet tried. A null is kept too, so a refusal is final and the budget is
  // asked once.
  return { kind: "bitmap", tile: () => (decoded === undefined ? (decoded = decode()) : decoded) }
}

/** The colours of a picture without their alpha. */
function pixelTile({ data, width, height }: DecodedPicture): PixelTile {
  const rgb = new Int32Array(width * height)
  for (let i = 0; i < rgb.length; i++) {
    // Red is highest: 0x12, 0x34 and 0x56 become 0x123456.
    rgb[i] = (data[i * 4]! << 16) | (data[i * 4 + 1]! << 8) | data[i * 4 + 2]!
  }
  return { width, height, rgb }
}
