/*
 * Turns the fill of a shape into an attribute and the definitions that it refers to. Solid,
 * gradient and preset pattern fills are handed on, while the slide's ground and pictures become
 * SVG patterns of their own. Each such pattern gets a fresh id, which ties the attribute to its
 * definition. Whatever can't be drawn ends as no fill.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { createId } from "../../markup/createId.ts"
import { invertMatrix, writeMatrix } from "../../markup/matrix.ts"
import type { Paint, Size } from "../../markup/RenderResult.ts"
import type { SlideGround } from "../../markup/SlideGround.ts"
import type { RendererFill, RendererImageFill } from "../../model/RendererPaint.ts"
import { drawablePicture } from "../pictures/drawablePicture.ts"
import { writeAttributes } from "../pictures/renderImageMedia.ts"
import { renderPictureEffects } from "../pictures/renderPictureEffects.ts"
import { croppedImageBox } from "./croppedImageBox.ts"
import { renderFillImage } from "./renderFillImage.ts"
import { renderPaint } from "./renderPaint.ts"
import { renderTilePattern } from "./renderTilePattern.ts"

const NO_FILL: Paint = { attributes: 'fill="none"', definitions: [] }

/** Paints the inside of a geometry in a box at the origin. */
export function renderFill(fill: RendererFill, box: Size, context: RendererContext): Paint {
  if (fill.type === "none") return NO_FILL
  // Without a ground in the context there is nothing to show through, so the shape stays empty.
  if (fill.type === "background") return context.ground ? renderHole(context.ground) : NO_FILL
  if (fill.type === "image") return renderPictureFill(fill, box, context)
  return renderPaint(fill, "fill", box)
}

function renderHole({ id: groundId, size, frame }: SlideGround): Paint {
  const id = createId("ground")
  // The inverse of the frame cancels the shape's own placement, so the ground in the pattern lies
  // in the coordinates of the ground and not in those of the shape.
  const place = `width="${size.width}" height="${size.height}" patternTransform="${writeMatrix(invertMatrix(frame))}"`
  return {
    attributes: `fill="url(#${id})"`,
    definitions: [
      `<pattern id="${id}" patternUnits="userSpaceOnUse" ${place}><use href="#${groundId}"/></pattern>`
    ]
  }
}

function renderPictureFill(fill: RendererImageFill, box: Size, context: RendererContext): Paint {
  const picture = drawablePicture(fill, context)
  // Written as negations so that a NaN side is refused as well as zero and negative ones.
  if (!picture || !(box.width > 0) || !(box.height > 0)) return NO_FILL
  const { source, inlineSvg, idNamespace } = picture
  const look = renderPictureEffects(fill.blipEffects)
  const attributes = writeAttributes(look.attributes)
  const drawPicture = (width: number, height: number) => {
    const drawn = renderFillImage(source, width, height, inlineSvg, idNamespace)
    // The effects apply to each drawn copy of the picture through a group, which is left out when
    // there are none.
    return attributes ? `<g${attributes}>${drawn}</g>` : drawn
  }
  const id = createId(fill.tile ? "tile" : "picture")
  // A tile below the smallest size gives no pattern. Then the definitions of the effects are
  // dropped too, since nothing would refer to them.
  const pattern = fill.tile
    ? renderTilePattern(id, fill.tile, fill.imageSize, box, drawPicture)
    : stretchedPattern(id, fill, box, drawPicture)
  return pattern
    ? { attributes: `fill="url(#${id})"`, definitions: [...look.definitions, pattern] }
    : NO_FILL
}

function stretchedPattern(
  id: string,
  { crop }: RendererImageFill,
  box: Size,
  drawPicture: (width: number, height: number) => string
): string {
  // The box of the whole picture may reach beyond the shape. The pattern's cell is as large as the
  // shape, so it clips what sticks out.
  const { x, y, width, height } = croppedImageBox(crop, box)
  const picture = drawPicture(width, height)
  const placed =
    x === 0 && y === 0 ? picture : `<g transform="translate(${x}, ${y})">${picture}</g>`
  const size = `width="${box.width}" height="${box.height}"`
  return `<pattern id="${id}" patternUnits="userSpaceOnUse" ${size}>${placed}</pattern>`
}
