import { bytesToBase64 } from "../codecs/base64.ts"
import { encodeJpeg, type JpegOptions } from "../codecs/encodeJpeg.ts"
import { encodePng } from "../codecs/encodePng.ts"
import { warn } from "../host.ts"
import type { ConversionOptions } from "./ConversionOptions.ts"
import { parseBackground } from "./parseBackground.ts"
import { renderMetafile } from "./renderMetafile.ts"

/** The picture as a PNG data URL, or null. */
export async function convertMetafileToDataUrl(
  bytes: Uint8Array,
  options: ConversionOptions = {},
  recursionDepth = 0
): Promise<string | null> {
  try {
    const pixels = await renderMetafile(bytes, options, recursionDepth)
    if (!pixels) return null
    const png = await encodePng(pixels.data, pixels.width, pixels.height)
    return `data:image/png;base64,${bytesToBase64(png)}`
  } catch (error) {
    warn("Conversion failed:", error instanceof Error ? error.message : error)
    return null
  }
}

export interface JpegConversionOptions
  extends ConversionOptions, Pick<JpegOptions, "quality" | "chromaSubsampling"> {
  /** The colour under transparent pixels, as "#" and three or six hex digits; white when left out. */
  readonly background?: string
}

/** The picture as a JPEG data URL, or null. */
export async function convertMetafileToJpegDataUrl(
  bytes: Uint8Array,
  options: JpegConversionOptions = {}
): Promise<string | null> {
  const { quality, chromaSubsampling, background } = options
  try {
    const pixels = await renderMetafile(bytes, options)
    if (!pixels) return null
    const jpeg = encodeJpeg(pixels.data, pixels.width, pixels.height, {
      quality,
      chromaSubsampling,
      background: parseBackground(background)
    })
    return `data:image/jpeg;base64,${bytesToBase64(jpeg)}`
  } catch (error) {
    warn("Conversion failed:", error instanceof Error ? error.message : error)
    return null
  }
}
