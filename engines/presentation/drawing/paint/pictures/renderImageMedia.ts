/*
 * Writes a picture as SVG markup stretched over a given box, either as inlined SVG or as an image
 * element that refers to its data.
 */
import { imageHrefAttribute } from "../../markup/imageHrefAttribute.ts"
import { inlineSvgData } from "../../metafiles/inlineSvgData.ts"
import type { RendererPicture } from "../../model/RendererPaint.ts"

/** What a picture's element can have beside its place. */
export interface PictureAttributes {
  readonly filter?: string
  readonly opacity?: number
}

/** The whole picture, stretched over a box. */
export function renderImageMedia(
  picture: RendererPicture,
  x: number,
  y: number,
  width: number,
  height: number,
  attributes: PictureAttributes,
  inlineSvg: boolean,
  idNamespace: string
): string {
  // Without this value SVG would keep the picture's proportions and leave parts of the box empty.
  const place = { x, y, width, height, preserveAspectRatio: "none" }
  if (inlineSvg && picture.mimeType === "image/svg+xml")
    return inlineSvgData(picture.imageData, { ...place, ...attributes }, idNamespace)
  // The namespace is needed only for inlined SVG, whose ids share the page with others.
  const written = writeAttributes(attributes)
  return `<image${written} ${imageHrefAttribute(picture)}${writeAttributes(place)}/>`
}

/**
 * Leave a key out instead of setting it to undefined, which would be written as that word.
 */
export function writeAttributes(attributes: Readonly<object>): string {
  return Object.entries(attributes)
    .map(([name, value]) => ` ${name}="${value}"`)
    .join("")
}
