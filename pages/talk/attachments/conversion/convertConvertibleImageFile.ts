/*
 * Turns pictures of convertible kinds into PNG files, one after another, each with a time limit. A
 * call waits for the conversion before it, decodes the picture, checks its size in pixels and
 * encodes it anew. Failures reject the promise, and getImageConversionError makes them into errors
 * to show.
 */
import { getFileReadError, getImageDimensionsError, type FileError } from "../checks/fileErrors.ts"
import type { ImageLimits } from "../checks/fileLimits.ts"
import { replaceFileExtension } from "../kinds/acceptedFileTypes.ts"
import { isConvertibleImageFile } from "./convertibleImages.ts"
import { encodePng } from "./encodePng.ts"

type PixelLimits = Pick<ImageLimits, "maxWidth" | "maxHeight">

const IMAGE_CONVERSION_TIMEOUT_MS = 30_000
/** A picture of this size takes 256 MB while it is converted. */
const DEFAULT_MAX_CONVERTIBLE_IMAGE_PIXELS = 64 * 1024 * 1024

export class ConvertibleImageResolutionError extends Error {
  override readonly name = "ConvertibleImageResolutionError"
}

/** One at a time: a few large pictures at once would take more memory than there is. */
let lastConversion: Promise<unknown> = Promise.resolve()

/** The same picture as PNG, if the service can't read it as it is. */
export function convertConvertibleImageFileOrThrow(
  file: File,
  limits?: PixelLimits,
  convert: typeof convertImageToPng = convertImageToPng
): Promise<File> {
  if (!isConvertibleImageFile(file)) return Promise.resolve(file)
  // The clock starts when the conversion does, so time spent waiting in the queue doesn't count.
  const conversion = lastConversion.then(() =>
    withTimeout((signal) => convert(file, limits, signal))
  )
  // The queue goes on from a copy that can't fail. Otherwise one bad picture would reject all
  // later ones. The caller still gets the error from the promise returned.
  lastConversion = conversion.catch(() => {})
  return conversion
}

/**
 * A timeout also ends up as a read error. Only a picture with too many pixels gets the message
 * about dimensions.
 */
export const getImageConversionError = (
  file: File,
  error: unknown,
  limits: PixelLimits
): FileError =>
  error instanceof ConvertibleImageResolutionError
    ? getImageDimensionsError(file.name, limits)
    : getFileReadError(file.name)

async function withTimeout<Result>(run: (signal: AbortSignal) => Promise<Result>): Promise<Result> {
  const controller = new AbortController()
  const { promise: timeout, reject } = Promise.withResolvers<never>()
  const timer = setTimeout(() => {
    controller.abort()
    reject(new Error("Image conversion timed out"))
  }, IMAGE_CONVERSION_TIMEOUT_MS)
  try {
    // Losing the race doesn't stop the work. It only hears of the end through the signal.
    return await Promise.race([run(controller.signal), timeout])
  } finally {
    clearTimeout(timer)
  }
}

async function convertImageToPng(
  file: File,
  limits: PixelLimits | undefined,
  signal: AbortSignal
): Promise<File> {
  const bitmap = await createImageBitmap(file)
  try {
    // Decoding can't be interrupted, so the signal is looked at afterwards, to spare the encoding.
    if (signal.aborted) throw new Error("Image conversion aborted")
    const { width, height } = bitmap
    // Without limits only the product counts: 8192 by 8192 is exactly 67,108,864 pixels and still
    // passes.
    const budget = limits
      ? limits.maxWidth * limits.maxHeight
      : DEFAULT_MAX_CONVERTIBLE_IMAGE_PIXELS
    const isTooLong = limits && (width > limits.maxWidth || height > limits.maxHeight)
    if (isTooLong || width * height > budget) throw new ConvertibleImageResolutionError()
    const png = await encodePng(bitmap)
    return new File([png], replaceFileExtension(file.name, "png"), {
      type: "image/png",
      lastModified: file.lastModified
    })
  } finally {
    // Frees the decoded pixels at once, also after an error, instead of when the garbage collector
    // comes round.
    bitmap.close()
  }
}
