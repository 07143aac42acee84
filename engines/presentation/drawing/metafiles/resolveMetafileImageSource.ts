/*
 * Decides what is drawn for a picture, converting nothing itself. Ordinary pictures pass through,
 * and metafiles are looked up by their base64 text in a store that `prepareMetafiles` must have
 * filled before. Both sides share the type check and the length limit, so a picture skipped there
 * for its length is reported here as too long.
 */
import type {
  MetafileConversion,
  MetafileConversionStore
} from "../../base/MetafileConversionStore.ts"
import type { WarningLogger } from "../fonts/WarningLogger.ts"
import type { ImageMimeType } from "../model/RendererPaint.ts"

export interface ImageSource {
  /** Base64. */
  readonly imageData: string
  readonly mimeType: ImageMimeType
}

/** Longer pictures are not converted. */
export const MAX_BASE64_LENGTH = 64 * 1024 * 1024

/**
 * Shaped like a stored conversion, so that one path below handles every failure.
 */
const TOO_LONG: MetafileConversion = {
  ok: false,
  reason: "invalid-data",
  message: "Metafile encoded input limit exceeded."
}
const NOT_PREPARED: MetafileConversion = {
  ok: false,
  reason: "not-prepared",
  message: "Metafile was not prepared with prepareMetafiles before rendering."
}

export function isMetafile(mimeType: string): mimeType is "image/emf" | "image/wmf" {
  return mimeType === "image/emf" || mimeType === "image/wmf"
}

/** What to draw for a picture: itself, or the SVG that a metafile was converted to. Undefined when that failed. */
export function resolveMetafileImageSource(
  imageData: string,
  mimeType: ImageMimeType,
  warningLogger: WarningLogger,
  store: MetafileConversionStore
): ImageSource | undefined {
  if (!isMetafile(mimeType)) return { imageData, mimeType }
  // The length comes first, as an overlong picture is never stored and would otherwise count as
  // not prepared.
  const result =
    imageData.length > MAX_BASE64_LENGTH ? TOO_LONG : (store.get(imageData) ?? NOT_PREPARED)
  if (result.ok) return { imageData: result.imageData, mimeType: result.mimeType }
  const kind = mimeType === "image/emf" ? "EMF" : "WMF"
  warningLogger.warn(
    "image.metafile-conversion",
    `${kind} conversion ${result.reason}: ${result.message}`
  )
  return undefined
}
