/** A picture at its own size. */
export function encodePng(bitmap: ImageBitmap): Promise<Blob> {
  // A new canvas is transparent, so see-through parts of the picture stay so.
  const canvas = new OffscreenCanvas(bitmap.width, bitmap.height)
  const context = canvas.getContext("2d")
  if (!context) throw new Error("Failed to get 2D rendering context")
  context.drawImage(bitmap, 0, 0)
  return canvas.convertToBlob({ type: "image/png" })
}
