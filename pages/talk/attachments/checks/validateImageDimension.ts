/*
 * Measures an image by letting the browser load it, and compares both sides with the limits. If
 * loading fails, the size is read from the bytes instead, to tell a picture that is too large from
 * one that is damaged.
 */
import { getImageDimensionsError, type FileError } from "./fileErrors.ts"
import type { ImageLimits } from "./fileLimits.ts"

export const validateImageDimension =
  (limits: Pick<ImageLimits, "maxWidth" | "maxHeight">) =>
  async (file: File): Promise<FileError | null> => {
    const { width, height } = await measureImage(file).catch(async (error: unknown) => {
      // The browser opens no picture that is far too large, and does not say why.
      const { readImageSize } = await import("./readImageSize.ts")
      const size = readImageSize(new Uint8Array(await file.arrayBuffer()))
      // At most 10,000 a side, a picture of 12,000 by 500 is returned and refused below as too
      // large. One of 800 by 600 can't have failed for its size, so the first error goes on.
      if (!size || (size.width <= limits.maxWidth && size.height <= limits.maxHeight)) throw error
      return size
    })
    const isSmallEnough = width <= limits.maxWidth && height <= limits.maxHeight
    return isSmallEnough ? null : getImageDimensionsError(file.name, limits)
  }

async function measureImage(file: File): Promise<{ width: number; height: number }> {
  const url = URL.createObjectURL(file)
  const image = new Image()
  try {
    await new Promise((resolve, reject) => {
      image.addEventListener("load", resolve)
      image.addEventListener("error", () => reject(new Error("Error loading image")))
      image.src = url
    })
    return { width: image.naturalWidth, height: image.naturalHeight }
  } finally {
    // Until it is revoked, the URL keeps the file's content in memory, so this also runs after a
    // failure.
    URL.revokeObjectURL(url)
  }
}
