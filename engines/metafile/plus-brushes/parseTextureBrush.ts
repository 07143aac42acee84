/*
 * Reads a texture brush: a flags word, a wrap mode, an optional matrix and then an image. Only a
 * bitmap whose pixels are at hand, or come from the given reader, makes a brush.
 */
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { parsePlusImage } from "../plus-objects/parsePlusImage.ts"
import type { PlusBrush, PlusTexture } from "../plus-objects/PlusBrush.ts"
import { readTransform, readWrapMode } from "./readBrushData.ts"

/** The pixels of a picture file inside a brush, when they are there already. */
export type TextureFileReader = (file: Uint8Array) => DecodedPicture | null | undefined

const HAS_TRANSFORM = 0x02
const BITMAP = 1

/** The texture brush whose data begins at `b`, or null without an image. */
export function parseTextureBrush(
  view: DataView,
  b: number,
  end: number,
  readFile?: TextureFileReader
): PlusBrush | null {
  if (b + 8 > end) return null
  const hasTransform = (view.getUint32(b, true) & HAS_TRANSFORM) !== 0 && b + 32 <= end
  // The matrix takes 24 bytes, which moves the image from 8 to 32.
  const image = parsePlusImage(view, b + (hasTransform ? 32 : 8), end, 0)
  if (image?.type !== BITMAP) return null
  const picture = image.picture ?? readFile?.(image.data)
  if (!picture) return null
  const { width, height, data: rgba } = picture
  const wrapMode = readWrapMode(view, b + 4)
  const transform = hasTransform ? readTransform(view, b + 8) : null
  const texture = { width, height, rgba, wrapMode, transform }
  return { kind: "plus-brush", color: meanColor(rgba), texture }
}

/**
 * One opaque colour for the whole texture; alpha doesn't count. Four bytes make a pixel, so reds
 * of 0 and 255 give 255 * 4 / 8, rounded to 128. Without pixels it is a middle grey.
 */
function meanColor(rgba: PlusTexture["rgba"]): string {
  const sums = [0, 0, 0]
  for (let i = 0; i < rgba.length; i += 4) {
    for (let channel = 0; channel < 3; channel++) sums[channel]! += rgba[i + channel]!
  }
  const mean = sums.map((sum) => (rgba.length > 0 ? Math.round((sum * 4) / rgba.length) : 128))
  return `rgba(${mean.join(",")},1)`
}
