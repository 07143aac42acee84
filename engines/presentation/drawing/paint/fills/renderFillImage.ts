import { imageHrefAttribute } from "../../markup/imageHrefAttribute.ts"
import { inlineSvgData } from "../../metafiles/inlineSvgData.ts"
import type { RendererPicture } from "../../model/RendererPaint.ts"

/** A picture stretched over a box at the origin. Inline are only pictures that our own converter made. */
export function renderFillImage(
  source: RendererPicture,
  width: number,
  height: number,
  inlineSvg: boolean,
  idNamespace: string
): string {
  if (inlineSvg && source.mimeType === "image/svg+xml") {
    const attributes = { width, height, preserveAspectRatio: "none" }
    return inlineSvgData(source.imageData, attributes, idNamespace)
  }
  const size = `width="${width}" height="${height}" preserveAspectRatio="none"`
  return `<image ${imageHrefAttribute(source)} ${size}/>`
}
