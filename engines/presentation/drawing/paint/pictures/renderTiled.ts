/*
 * Turns a picture's tile into an SVG pattern and fills one rectangle of the box with it. That
 * rectangle is clipped to the picture's geometry, the outline is put after it, and the effect
 * group wraps both. The pattern is pushed to the caller's `definitions`, which the result hands
 * back as the same array.
 */
import { createId } from "../../markup/createId.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import type { RendererImage } from "../../model/RendererSlide.ts"
import { type EffectsResult, renderEffectGroup } from "../effects/renderEffectGroup.ts"
import { renderFillImage } from "../fills/renderFillImage.ts"
import { renderTilePattern } from "../fills/renderTilePattern.ts"
import { clipToGeometry } from "./clipToGeometry.ts"
import { renderPictureOutline } from "./renderPictureOutline.ts"

/** A picture that repeats itself over its box. `attributes` are those that change how it looks. */
export function renderTiled(
  picture: RendererImage,
  width: number,
  height: number,
  frameTransform: string,
  effects: EffectsResult,
  attributes: string,
  definitions: string[],
  inlineSvg: boolean,
  idNamespace: string
): RenderResult {
  const id = createId("tile")
  const pattern =
    picture.tile &&
    renderTilePattern(id, picture.tile, picture.imageSize, { width, height }, (...size) =>
      renderFillImage(picture, ...size, inlineSvg, idNamespace)
    )
  if (pattern) definitions.push(pattern)
  // Without a pattern there is nothing for the id to refer to, so the rectangle is left out and
  // only the outline is still asked for.
  const tiles = pattern ? `<rect width="${width}" height="${height}" fill="url(#${id})"/>` : ""
  // Wrapped around the tiles alone, so the outline keeps its own look. The attributes must begin
  // with a blank, as they follow `<g` directly.
  const changed = attributes ? `<g${attributes}>${tiles}</g>` : tiles
  const content =
    clipToGeometry(changed, picture.geometry, width, height, definitions) +
    renderPictureOutline(picture, width, height, definitions)
  return { content: renderEffectGroup(frameTransform, effects, content), definitions }
}
