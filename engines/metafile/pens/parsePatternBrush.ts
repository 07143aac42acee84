import { decodeDibToImageData } from "../codecs/decodeDib.ts"
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { decodeMonoBits } from "../codecs/decodeMonoBits.ts"
import type { BrushPattern, PixelTile } from "../gdi-objects/GdiObject.ts"

/** The pattern of a record that makes a pattern brush, or null when it cannot be read. */
export function parsePatternBrush(
  view: DataView,
  offset: number,
  dataOff: number,
  mono: boolean,
  paletteColors?: readonly number[] | null
): BrushPattern | null {
  if (dataOff + 24 > view.byteLength) return null
  const bmi = offset + view.getUint32(dataOff + 8, true)
  const bits = offset + view.getUint32(dataOff + 16, true)
  const monoBits = mono ? decodeMonoBits(view, bmi, bits) : null
  if (monoBits) return { kind: "mono", ...monoBits }
  const length = view.getUint32(dataOff + 20, true)
  const picture = decodeDibToImageData(view, bmi, bits, length, paletteColors)
  return picture && { kind: "bitmap", ...pixelTile(picture) }
}

/** The colours of a picture without their alpha. */
export function pixelTile({ data, width, height }: DecodedPicture): PixelTile {
  const rgb = new Int32Array(width * height)
  for (let i = 0; i < rgb.length; i++) {
    rgb[i] = (data[i * 4]! << 16) | (data[i * 4 + 1]! << 8) | data[i * 4 + 2]!
  }
  return { width, height, rgb }
}
