/*
 * Makes pictures ready for the renderer: their type, their data or address, their crop and their
 * natural size. The type is read from the bytes first and from the declared content type after
 * that. Base64 text and sizes are kept in weak maps by media part, so a picture used many times is
 * worked on once, and its entries can go when the part does.
 */
import type { MediaPart, PartPath } from "../../../../office-files/index.ts"
import { uint8ArrayToBase64 } from "../../../base/base64.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type { ImageCrop } from "../../../reading/paint/SourceFill.ts"
import type {
  ImageMimeType,
  ImageSize,
  RendererCrop,
  RendererPicture
} from "../../model/RendererPaint.ts"
import { imageNativeSize } from "../../paint/pictures/imageNativeSize.ts"
import { OTHER_WARNINGS, pushAdapterWarning } from "../adapterWarnings.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"

/** The address under which whoever shows the slides finds a picture; without one it travels in the slide. */
export type ImageHref = (media: MediaPart) => string | undefined

export function adaptPicture(
  media: MediaPart,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath | undefined,
  imageHref: ImageHref | undefined
): RendererPicture {
  // A metafile known by its bytes never reaches the check of the content type, so a wrong name for
  // it brings no warning.
  const mimeType =
    metafileType(media.bytes) ??
    normalizeImageMimeType(media.contentType, diagnostics, slide, partPath)
  // With an address the bytes are not encoded at all. Only undefined means that there is none.
  const href = imageHref?.(media)
  return href === undefined
    ? { imageData: base64Of(media), mimeType }
    : { imageData: "", mimeType, imageHref: href }
}

const base64Texts = new WeakMap<MediaPart, string>()

/** Written once, though a logo stands on every slide. */
function base64Of(media: MediaPart): string {
  let text = base64Texts.get(media)
  if (text === undefined) base64Texts.set(media, (text = uint8ArrayToBase64(media.bytes)))
  return text
}

/** Metafiles go by several names in files, and none but our own converter can show one. */
function metafileType(bytes: Uint8Array): ImageMimeType | undefined {
  // Both places must match, since the first four bytes alone say too little.
  if (beginsWith(bytes, 0, [1, 0, 0, 0]) && beginsWith(bytes, 40, [32, 69, 77, 70]))
    return "image/emf"
  // With the header that gives its size, or with its own alone.
  const isWmf =
    beginsWith(bytes, 0, [0xd7, 0xcd, 0xc6, 0x9a]) || beginsWith(bytes, 0, [1, 0, 9, 0, 0, 3])
  return isWmf ? "image/wmf" : undefined
}

/**
 * Past the end of the bytes an index gives undefined, which equals no number, so a short file
 * fails here without a check of its length.
 */
const beginsWith = (bytes: Uint8Array, at: number, start: readonly number[]): boolean =>
  start.every((byte, index) => bytes[at + index] === byte)

/**
 * Each usual type stands for itself; the last three entries bring other spellings to one name. The
 * lookup is exact, so a type in capitals is not found.
 */
const IMAGE_TYPES: ReadonlyMap<string, ImageMimeType> = new Map([
  ...(
    [
      "image/png",
      "image/jpeg",
      "image/gif",
      "image/bmp",
      "image/tiff",
      "image/svg+xml",
      "image/webp",
      "image/x-icon"
    ] as const
  ).map((type) => [type, type] as const),
  ["image/jpg", "image/jpeg"],
  ["image/x-emf", "image/emf"],
  ["image/x-wmf", "image/wmf"]
])

export function normalizeImageMimeType(
  contentType: string,
  diagnostics: RendererAdapterDiagnostic[],
  slide: ComputedSlide,
  partPath: PartPath | undefined
): ImageMimeType {
  // An unknown type still gives a picture: it passes as PNG and leaves a warning.
  const type = IMAGE_TYPES.get(contentType)
  if (type) return type
  const message = `Unsupported image MIME type '${contentType}' was normalized to image/png.`
  pushAdapterWarning(diagnostics, OTHER_WARNINGS.imageMimeType, message, slide, partPath)
  return "image/png"
}

/**
 * Sides come in as parts of 100000 and leave as shares, so 25000 becomes 0.25. Four zeros give
 * undefined, the same as no crop; a negative side counts as one.
 */
export function adaptCrop(crop: ImageCrop | undefined): RendererCrop | undefined {
  const { left = 0, top = 0, right = 0, bottom = 0 } = crop ?? {}
  return left || top || right || bottom
    ? { left: left / 100000, top: top / 100000, right: right / 100000, bottom: bottom / 100000 }
    : undefined
}

/**
 * A picture without a readable size is kept as an empty object, so that it isn't measured again.
 */
const nativeSizes = new WeakMap<MediaPart, { readonly imageSize?: ImageSize }>()

/** A tile is as large as its picture. */
export function adaptTileImageSize(media: MediaPart): { readonly imageSize?: ImageSize } {
  let size = nativeSizes.get(media)
  if (!size) {
    const imageSize = imageNativeSize(media.bytes)
    nativeSizes.set(media, (size = imageSize ? { imageSize } : {}))
  }
  return size
}
