/** The same picture in the one form that every clipboard takes. */
export async function convertImageToPng(blob: Blob): Promise<Blob> {
  const bitmap = await createImageBitmap(blob)
  try {
    const canvas = new OffscreenCanvas(bitmap.width, bitmap.height)
    const context = canvas.getContext("2d")
    if (!context) throw new Error("Unable to convert image to PNG : canvas context not found.")
    context.drawImage(bitmap, 0, 0)
    return await canvas.convertToBlob({ type: "image/png" })
  } finally {
    bitmap.close()
  }
}
