/*
 * Draws a picture in its frame, either stretched over the box or tiled. A source that can be drawn
 * is sought first, and a placeholder stands in when there is none. A stretched picture is built in
 * three layers, the backing fill, the clipped picture and the outline, which share one list of
 * definitions. The effects then go around all three.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { buildTransformAttr } from "../../markup/buildTransformAttr.ts"
import { frameSize } from "../../markup/frameSize.ts"
import type { RenderResult, Size } from "../../markup/RenderResult.ts"
import { spliceAttributes } from "../../markup/spliceAttributes.ts"
import type { RendererImage } from "../../model/RendererSlide.ts"
import { renderEffectGroup } from "../../paint/effects/renderEffectGroup.ts"
import { renderEffects } from "../../paint/effects/renderEffects.ts"
import { renderFill } from "../../paint/fills/renderFill.ts"
import { outlineWidth } from "../../paint/outlines/renderOutlineAttrs.ts"
import { clipToGeometry, RECTANGLE } from "../../paint/pictures/clipToGeometry.ts"
import { type DrawablePicture, drawablePicture } from "../../paint/pictures/drawablePicture.ts"
import { placePicture } from "../../paint/pictures/placePicture.ts"
import {
  type PictureAttributes,
  renderImageMedia,
  writeAttributes
} from "../../paint/pictures/renderImageMedia.ts"
import { renderPictureEffects } from "../../paint/pictures/renderPictureEffects.ts"
import { renderPictureOutline } from "../../paint/pictures/renderPictureOutline.ts"
import { renderPlaceholder } from "../../paint/pictures/renderPlaceholder.ts"
import { renderTiled } from "../../paint/pictures/renderTiled.ts"
import { renderGeometry } from "../../shapes/renderGeometry.ts"

export function renderImage(image: RendererImage, context: RendererContext): RenderResult | null {
  const { transform, outline } = image
  const box = frameSize(transform)
  const { width, height } = box
  // Written as a negation so that NaN is turned away along with zero and negative sizes: NaN <= 0
  // is false, but !(NaN > 0) is true.
  if (!(width > 0) || !(height > 0)) return null
  const frame = buildTransformAttr(transform)
  const drawable = drawablePicture(image, context)
  // The placeholder takes the frame and the size of the box, but neither effects nor outline.
  if (!drawable) {
    const placeholder = renderPlaceholder(image.mimeType, width, height)
    return { content: `<g transform="${frame}">${placeholder}</g>`, definitions: [] }
  }
  const { source, inlineSvg, idNamespace } = drawable
  const padding = outline ? outlineWidth(outline) : 0
  // A picture ends with its box. Over the usual larger region its effects take four times as long.
  const effects = renderEffects(image.effects, transform, { ...box, padding, tight: !outline })
  const { attributes, definitions: filters } = renderPictureEffects(image.blipEffects)
  // This one array is handed to the helpers below and then returned. renderBacking pushes into it,
  // so a copy made before those calls would lack the definitions of the backing.
  const definitions = [...effects.filterDefs, ...filters]
  if (image.tile) {
    // Fields of the source win over those of the same name in the image, as they are spread last.
    return renderTiled(
      { ...image, ...source },
      width,
      height,
      frame,
      effects,
      writeAttributes(attributes),
      definitions,
      inlineSvg,
      idNamespace
    )
  }
  const picture = renderStretched(image, drawable, box, attributes)
  // SVG paints in the order of the markup, so the backing has to come first and the outline last.
  const content =
    renderBacking(image, box, context, definitions) +
    clipToGeometry(picture, image.geometry, width, height, definitions) +
    renderPictureOutline(image, width, height, definitions)
  return { content: renderEffectGroup(frame, effects, content), definitions }
}

/** What is cropped away lies outside a window. */
function renderStretched(
  { crop, stretch }: RendererImage,
  { source, inlineSvg, idNamespace }: DrawablePicture,
  box: Size,
  attributes: PictureAttributes
): string {
  const place = placePicture(box, crop, stretch)
  // Only the picture itself is left out here; its backing and outline are still drawn.
  if (!place) return ""
  const { x, y, width, height } = place.picture
  const media = renderImageMedia(source, x, y, width, height, attributes, inlineSvg, idNamespace)
  const { window } = place
  if (!window) return media
  const view = `${window.x} ${window.y} ${window.width} ${window.height}`
  // The view box repeats the window's own rectangle, so coordinates inside mean the same as
  // outside. A window at 10, 20 of 30 by 40 gets the view box "10 20 30 40", and the inner svg
  // cuts off whatever reaches beyond it.
  return `<svg${writeAttributes({ ...window, viewBox: view })}>${media}</svg>`
}

/** Seen through a picture that isn't opaque. */
function renderBacking(
  { fill, geometry = RECTANGLE }: RendererImage,
  box: Size,
  context: RendererContext,
  definitions: string[]
): string {
  if (!fill || fill.type === "none") return ""
  const paint = renderFill(fill, box, context)
  // The definitions leave through the caller's array, and only the markup is returned.
  definitions.push(...paint.definitions)
  return spliceAttributes(renderGeometry(geometry, box.width, box.height), paint.attributes)
}
