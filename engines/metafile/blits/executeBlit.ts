/*
 * Carries out a blit according to the plan made from its raster operation. Plain fills and
 * inversions become a filled path, copies go to the mapped drawing, and the rest is either blended
 * by the surface or combined bit by bit. Destinations are first aligned for mirroring, so all
 * these ways share the same rectangle. The composite operation is shared state of the surface, and
 * whoever changes it here sets it back to "source-over".
 */
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { hasBrush } from "../gdi-objects/realizeBrush.ts"
import { mapPoint } from "../geometry/Matrix.ts"
import { applyBrushTile } from "../pens/applyBrushTile.ts"
import type { Rop3Plan } from "../pixels/rop3.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { combinePixels } from "./combinePixels.ts"
import { drawSourceMapped, setsOwnPixels } from "./drawSourceMapped.ts"

const PATCOPY = 0xf0

export interface Box {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

/**
 * The source is decoded on demand, so that operations which don't use it never pay for it. Where
 * decoding gives null, nothing is drawn.
 */
export interface BlitRequest {
  /** In logical units. */
  readonly dest: Box
  /** In pixels of the source bitmap. */
  readonly source: Box
  readonly plan: Rop3Plan
  readonly decodeSource: () => DecodedPicture | null
}

/** Operations without a pattern that a surface has itself, at least for black and white masks. */
const blends: Partial<Record<number, { readonly operation: string; readonly invert: boolean }>> = {
  0x33: { operation: "source-over", invert: true },
  0x88: { operation: "multiply", invert: false },
  0x22: { operation: "multiply", invert: true },
  0xee: { operation: "screen", invert: false },
  0xbb: { operation: "screen", invert: true },
  0x66: { operation: "difference", invert: false },
  0x99: { operation: "difference", invert: true }
}

export function executeBlit(rCtx: ReplayContext, given: BlitRequest): void {
  const { plan } = given
  const request = { ...given, dest: alignMirroredDest(rCtx, given.dest) }
  if (plan.kind === "noop") return
  if (plan.kind === "solid") {
    fillDest(rCtx, request, plan.color === "black" ? "#000000" : "#ffffff", "source-over")
  } else if (plan.kind === "invert-dest") {
    // The difference from white is 255 - d in each channel, which inverts the surface.
    fillDest(rCtx, request, "#ffffff", "difference")
  } else if (plan.kind === "copy") {
    const picture = request.decodeSource()
    if (picture) drawSourceMapped(rCtx, request, picture)
  } else {
    executeTernary(rCtx, request, plan.index, plan.operands.usesS)
  }
}

/** Where a destination runs backwards, GDI counts its first pixel in and its last one out. */
function alignMirroredDest(rCtx: ReplayContext, dest: Box): Box {
  // With a scale of 1, x = 2 and w = -3 would span -1 to 2. Adding one device pixel makes it 0 to
  // 3, which covers columns 2, 1 and 0.
  const m = gdiDeviceMatrix(rCtx)
  // Turned or skewed destinations stay as given, since their sides don't run along the pixel axes.
  if (m[1] !== 0 || m[2] !== 0) return dest
  return {
    ...dest,
    x: dest.w * m[0] < 0 ? dest.x + rCtx.sx / m[0] : dest.x,
    y: dest.h * m[3] < 0 ? dest.y + rCtx.sy / m[3] : dest.y
  }
}

function executeTernary(
  rCtx: ReplayContext,
  request: BlitRequest,
  index: number,
  usesSource: boolean
): void {
  const { ctx, state } = rCtx
  // A pattern copy ends here even without a brush, and then paints nothing.
  if (index === PATCOPY) {
    if (hasBrush(state)) fillDest(rCtx, request, state.brushColor, "source-over", true)
    return
  }
  const picture = usesSource ? request.decodeSource() : null
  if (usesSource && !picture) return
  // Blend modes agree with bit operations for black and white but not in between: 128 AND 127 is
  // 0, while multiply gives 64. Where exact pixels are wanted, the bits are therefore combined one
  // by one.
  const blend = setsOwnPixels(rCtx) ? undefined : blends[index]
  if (!blend || !picture) {
    // The picture is null when the operation doesn't use the source; its bits then count as 0.
    combinePixels(rCtx, request, picture, () => index)
    return
  }
  const shown = blend.invert ? inverted(picture) : picture
  ctx.globalCompositeOperation = blend.operation
  // Neutral pixels are looked for after the inversion, because the inverted colours are what the
  // surface blends.
  drawSourceMapped(rCtx, request, withoutNeutral(shown, blend.operation))
  ctx.globalCompositeOperation = "source-over"
}

/** Fills the destination with a colour, or with the tile of the brush where that has one. */
function fillDest(
  rCtx: ReplayContext,
  { dest }: BlitRequest,
  color: string,
  operation: string,
  withTile = false
): void {
  const { ctx } = rCtx
  const m = gdiDeviceMatrix(rCtx)
  ctx.globalCompositeOperation = operation
  ctx.fillStyle = color
  if (withTile) applyBrushTile(rCtx)
  ctx.beginPath()
  // Corners are mapped one by one, so a turned mapping gives a parallelogram. They are device
  // coordinates already, and the surface must have no transform of its own.
  const corners = [
    mapPoint(m, dest.x, dest.y),
    mapPoint(m, dest.x + dest.w, dest.y),
    mapPoint(m, dest.x + dest.w, dest.y + dest.h),
    mapPoint(m, dest.x, dest.y + dest.h)
  ]
  for (const [at, { x, y }] of corners.entries()) {
    if (at === 0) ctx.moveTo(x, y)
    else ctx.lineTo(x, y)
  }
  ctx.closePath()
  ctx.fill()
  ctx.globalCompositeOperation = "source-over"
}

function inverted(picture: DecodedPicture): DecodedPicture {
  const data = picture.data.slice()
  // Every fourth byte is alpha and keeps its value; inverting it would make opaque pixels vanish.
  for (let i = 0; i < data.length; i++) if (i % 4 !== 3) data[i] = 255 - data[i]!
  return { ...picture, data }
}

/**
 * Leaves out the pixels that change nothing under an operation. On bare paper, which is transparent, the
 * surface would paint them: sheet previews end with one black pixel over everything.
 */
function withoutNeutral(picture: DecodedPicture, operation: string): DecodedPicture {
  if (operation === "source-over") return picture
  // Multiplying by white changes nothing, and neither does black under screen or difference.
  const neutral = operation === "multiply" ? 255 : 0
  const data = picture.data.slice()
  for (let i = 0; i < data.length; i += 4) {
    // One channel off neutral is enough to keep the pixel.
    const changes = data[i] !== neutral || data[i + 1] !== neutral || data[i + 2] !== neutral
    if (!changes) data[i + 3] = 0
  }
  return { ...picture, data }
}
