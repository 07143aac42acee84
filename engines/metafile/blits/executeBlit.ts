import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { applyBrushTile } from "../pens/applyBrushTile.ts"
import { realizeBrush } from "../pens/realizeBrush.ts"
import { clampPositiveRect, type CanvasBox } from "../pixels/canvasBoxes.ts"
import { patternOperand } from "../pixels/BrushPaint.ts"
import { combineBits, type Rop3Plan } from "../pixels/rop3.ts"
import { writePixels } from "../pixels/writePixels.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { canReadBack } from "../surface/canReadBack.ts"
import { createRasterSurface } from "../surface/createRasterSurface.ts"
import { drawPicture } from "../surface/drawPicture.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { mapPoint } from "../geometry/Matrix.ts"

const HALFTONE = 4
const PATCOPY = 0xf0

export interface Box {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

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

export function executeBlit(rCtx: ReplayContext, request: BlitRequest): void {
  const { plan } = request
  if (plan.kind === "noop") return
  if (plan.kind === "solid") {
    fillDest(rCtx, request, plan.color === "black" ? "#000000" : "#ffffff", "source-over")
  } else if (plan.kind === "invert-dest") {
    fillDest(rCtx, request, "#ffffff", "difference")
  } else if (plan.kind === "copy") {
    const picture = request.decodeSource()
    if (picture) drawSourceMapped(rCtx, rCtx.ctx, request, picture)
  } else {
    executeTernary(rCtx, request, plan.index, plan.operands.usesS)
  }
}

function executeTernary(
  rCtx: ReplayContext,
  request: BlitRequest,
  index: number,
  usesSource: boolean
): void {
  const { ctx, state } = rCtx
  const brush = realizeBrush(state)
  if (index === PATCOPY) {
    if (brush.kind !== "none") fillDest(rCtx, request, state.brushColor, "source-over", true)
    return
  }
  const picture = usesSource ? request.decodeSource() : null
  if (usesSource && !picture) return
  const blend = blends[index]
  if (blend && picture) {
    ctx.globalCompositeOperation = blend.operation
    const shown = blend.invert ? inverted(picture) : picture
    drawSourceMapped(rCtx, ctx, request, withoutNeutral(shown, blend.operation))
    ctx.globalCompositeOperation = "source-over"
    return
  }
  runTernary(rCtx, request, index, picture)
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

/**
 * Draws the source rectangle into the destination, mirrored and turned as the mapping has it. `corner` is
 * where a smaller surface lies on that of the replay.
 */
export function drawSourceMapped(
  rCtx: ReplayContext,
  ctx: DrawingSurface,
  { dest, source }: Pick<BlitRequest, "dest" | "source">,
  picture: DecodedPicture,
  corner = { x: 0, y: 0 }
): void {
  const m = gdiDeviceMatrix(rCtx)
  const isEnlarged = Math.abs(dest.w * m[0]) > Math.abs(source.w)
  ctx.imageSmoothingEnabled = rCtx.state.stretchBltMode === HALFTONE || !isEnlarged
  ctx.setTransform(m[0], m[1], m[2], m[3], m[4] - corner.x, m[5] - corner.y)
  drawPicture(ctx, picture, dest, source)
  ctx.setTransform(1, 0, 0, 1, 0, 0)
}

function inverted(picture: DecodedPicture): DecodedPicture {
  const data = picture.data.slice()
  for (let i = 0; i < data.length; i++) if (i % 4 !== 3) data[i] = 255 - data[i]!
  return { ...picture, data }
}

/**
 * Leaves out the pixels that change nothing under an operation. On bare paper, which is transparent, the
 * surface would paint them: sheet previews end with one black pixel over everything.
 */
function withoutNeutral(picture: DecodedPicture, operation: string): DecodedPicture {
  if (operation === "source-over") return picture
  const neutral = operation === "multiply" ? 255 : 0
  const data = picture.data.slice()
  for (let i = 0; i < data.length; i += 4) {
    const changes = data[i] !== neutral || data[i + 1] !== neutral || data[i + 2] !== neutral
    if (!changes) data[i + 3] = 0
  }
  return { ...picture, data }
}

/** Operations that no surface has: computed from the pixels that are there. */
function runTernary(
  rCtx: ReplayContext,
  request: BlitRequest,
  index: number,
  picture: DecodedPicture | null
): void {
  const box = destBox(rCtx, request.dest)
  if (!box || !canReadBack(rCtx.ctx)) return
  const source = picture && sourcePixels(rCtx, request, picture, box)
  if (picture && !source) return
  const pattern = patternOperand(rCtx, realizeBrush(rCtx.state))
  writePixels(rCtx, box, (x, y, destination) => {
    const at = ((y - box.y) * box.w + x - box.x) * 4
    const s = source ? (source[at]! << 16) | (source[at + 1]! << 8) | source[at + 2]! : 0
    return combineBits(index, typeof pattern === "number" ? pattern : pattern(x, y), s, destination)
  })
}

/** The whole surface pixels that an upright destination covers. */
function destBox(rCtx: ReplayContext, dest: Box): CanvasBox | null {
  const m = gdiDeviceMatrix(rCtx)
  const one = mapPoint(m, dest.x, dest.y)
  const other = mapPoint(m, dest.x + dest.w, dest.y + dest.h)
  const { canvasW, canvasH } = rCtx
  return clampPositiveRect(one.x, one.y, other.x - one.x, other.y - one.y, canvasW, canvasH)
}

function sourcePixels(
  rCtx: ReplayContext,
  request: BlitRequest,
  picture: DecodedPicture,
  box: CanvasBox
): Uint8ClampedArray | null {
  const scratch = createRasterSurface(box.w, box.h)
  if (!scratch) return null
  drawSourceMapped(rCtx, scratch, request, picture, box)
  return scratch.getImageData(0, 0, box.w, box.h).data
}
