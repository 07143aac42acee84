import { escapeXml } from "../../../metafile/index.ts"
import type { RendererPicture } from "../model/RendererPaint.ts"

/** The address that the caller gave for a picture, or the picture itself. */
export function imageHrefAttribute({ imageData, mimeType, imageHref }: RendererPicture): string {
  if (imageHref !== undefined) return `href="${escapeXml(imageHref)}"`
  return `href="data:${mimeType};base64,${imageData}"`
}
