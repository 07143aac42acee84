/*
 * Draws what lies behind all elements of a slide: a white sheet and, over it, the background's
 * fill. An image that isn't tiled is placed as a picture of its own, while other fills become the
 * paint of a rect as large as the slide. Both ways give content and definitions, which are put
 * into one marked group under the id passed in.
 */
import type { RendererContext } from "../fonts/RendererContext.ts"
import { PRESENTATION_BACKGROUND_ATTRIBUTE } from "../markup/editorAttributes.ts"
import type { RenderResult, Size } from "../markup/RenderResult.ts"
import type { RendererFill } from "../model/RendererPaint.ts"
import type { RendererBackground } from "../model/RendererSlide.ts"
import { renderFill } from "../paint/fills/renderFill.ts"
import { backgroundImageBox } from "../paint/pictures/backgroundImageBox.ts"
import { drawablePicture } from "../paint/pictures/drawablePicture.ts"
import { renderImageMedia } from "../paint/pictures/renderImageMedia.ts"
import { renderPictureEffects } from "../paint/pictures/renderPictureEffects.ts"

/** Paper is white, and shows through a background that isn't opaque. */
export function renderBackground(
  background: RendererBackground | null,
  size: Size,
  context: RendererContext,
  id: string
): RenderResult {
  const paper = `<rect ${writeArea(size)} fill="#FFFFFF"/>`
  // Without a background, without a fill or with a picture that can't be drawn, the white sheet
  // alone remains.
  const drawn = background?.fill && renderBackgroundFill(background.fill, size, context)
  return {
    content: `<g id="${id}" ${PRESENTATION_BACKGROUND_ATTRIBUTE}="">${paper}${drawn ? drawn.content : ""}</g>`,
    definitions: drawn ? drawn.definitions : []
  }
}

function renderBackgroundFill(
  fill: RendererFill,
  size: Size,
  context: RendererContext
): RenderResult | null {
  // Tiled images go this way too, since renderFill makes a paint that can cover the rect.
  if (fill.type !== "image" || fill.tile) {
    const { attributes, definitions } = renderFill(fill, size, context)
    return { content: `<rect ${writeArea(size)} ${attributes}/>`, definitions }
  }
  const picture = drawablePicture(fill, context)
  if (!picture) return null
  // The slide's own edges cut it.
  const { x, y, width, height } = backgroundImageBox(fill.crop, size.width, size.height)
  // Filters are referred to from the attributes, so both parts of this result have to travel
  // together.
  const { attributes, definitions } = renderPictureEffects(fill.blipEffects)
  const { source, inlineSvg, idNamespace } = picture
  const content = renderImageMedia(source, x, y, width, height, attributes, inlineSvg, idNamespace)
  return { content, definitions }
}

/**
 * No x or y is written, so a rect with this area starts at 0, 0, the default in SVG.
 */
function writeArea({ width, height }: Size): string {
  return `width="${width}" height="${height}"`
}
