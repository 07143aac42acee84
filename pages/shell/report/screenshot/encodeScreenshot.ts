/*
 * Encodes a canvas as JPEG and as PNG and keeps the one with the shorter base64 text. A picture
 * over the size limit comes back as too_large, while a canvas that gives neither format throws.
 */
import { REPORT_SCREENSHOT_LIMITS, type ReportScreenshot } from "#shared/service/internalReport.ts"

export type CaptureResult =
  | { readonly status: "captured"; readonly screenshot: ReportScreenshot }
  | { readonly status: "unavailable"; readonly reason: "too_large" }
  | { readonly status: "unavailable"; readonly reason: "failed"; readonly failure: string }

const JPEG_QUALITY = 0.85

/** Text is often smaller as PNG, and everything else as JPEG. */
export function encodeScreenshot(
  canvas: Pick<HTMLCanvasElement, "toDataURL" | "height" | "width">
): CaptureResult {
  const { height, width } = canvas
  const encode = (mimeType: ReportScreenshot["mimeType"]): ReportScreenshot[] => {
    const [head, dataBase64] = canvas.toDataURL(mimeType, JPEG_QUALITY).split(",")
    // A browser that can't write a type answers with PNG, and a canvas without area with "data:,".
    // Neither has the asked head, so it is left out.
    return head === `data:${mimeType};base64` && dataBase64
      ? [{ dataBase64, mimeType, height, width }]
      : []
  }
  const [smallest] = [...encode("image/jpeg"), ...encode("image/png")].toSorted(
    (one, other) => one.dataBase64.length - other.dataBase64.length
  )
  if (!smallest) throw new Error("Screenshot could not be encoded")
  // Four base64 characters hold three bytes: 8,000 make 6,000. Padding is counted too, at most two
  // bytes too many.
  const bytes = (smallest.dataBase64.length * 3) / 4
  return bytes > REPORT_SCREENSHOT_LIMITS.maxBytes
    ? { status: "unavailable", reason: "too_large" }
    : { status: "captured", screenshot: smallest }
}
