/*
 * Draws a slide's background as a group: a white rectangle, and over it the fill, if there is one.
 * Plain, gradient and tiled fills are painted on a rectangle of the slide's size, while an untiled
 * picture is placed as an image of its own.
 */
import type { RendererContext } from "../fonts/RendererContext.ts"
import type { RendererFill } from "../renderer/RendererPaint.ts"
import type { RendererBackground } from "../renderer/RendererSlide.ts"
import { drawablePicture } from "./drawablePicture.ts"
import { PRESENTATION_BACKGROUND_ATTRIBUTE } from "./editorAttributes.ts"
import { renderFill } from "./fills/renderFill.ts"
import { backgroundImageBox } from "./pictures/backgroundImageBox.ts"
import { renderImageMedia } from "./pictures/renderImageMedia.ts"
import { renderPictureEffects } from "./pictures/renderPictureEffects.ts"
import type { RenderResult, Size } from "./RenderResult.ts"

/** Paper is white, and shows through a background that isn't opaque. */
export function renderBackground(
  background: RendererBackground | null,
  size: Size,
  context: RendererContext
): RenderResult {
  const paper = `<rect ${writeArea(size)} fill="#FFFFFF"/>`
  // Without a background, without a fill, or when the picture can't be drawn, this is empty and
  // only the paper remains.
  const drawn = background?.fill && renderBackgroundFill(background.fill, size, context)
  return {
    content: `<g ${PRESENTATION_BACKGROUND_ATTRIBUTE}="">${paper}${drawn ? drawn.content : ""}</g>`,
    definitions: drawn ? drawn.definitions : []
  }
}

function renderBackgroundFill(
  fill: RendererFill,
  size: Size,
  context: RendererContext
): RenderResult | null {
  // A tiled picture is a repeated paint and not a single image, so it takes the way of the other
  // fills.
  if (fill.type !== "image" || fill.tile) {
    const { attributes, definitions } = renderFill(fill, size, context)
    return { content: `<rect ${writeArea(size)} ${attributes}/>`, definitions }
  }
  const picture = drawablePicture(fill, context)
  if (!picture) return null
  // The slide's own edges cut it.
  const { x, y, width, height } = backgroundImageBox(fill.crop, size.width, size.height)
  // The effects come as attributes for the image, and their definitions have to be returned with
  // it.
  const { attributes, definitions } = renderPictureEffects(fill.blipEffects)
  const { source, inlineSvg, idNamespace } = picture
  const content = renderImageMedia(source, x, y, width, height, attributes, inlineSvg, idNamespace)
  return { content, definitions }
}

function writeArea({ width, height }: Size): string {
  return `width="${width}" height="${height}"`
}
