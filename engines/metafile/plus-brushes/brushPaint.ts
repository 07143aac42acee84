import { argbToCss } from "../colour/cssColors.ts"
import type { PlusBrush } from "../plus-objects/PlusBrush.ts"
import { plusDeviceToCanvas, plusWorldMatrix } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface, SurfacePaint } from "../surface/DrawingSurface.ts"
import { createBrushGradient } from "./createBrushGradient.ts"
import { createBrushTexture } from "./createBrushTexture.ts"
import { createHatchPattern } from "./createHatchPattern.ts"

const IS_COLOR = 0x8000

/** The last paint of each brush, since one brush often fills many shapes in a row. */
interface MadePaint {
  readonly place: string
  readonly paint: SurfacePaint
}
const madePaints = new WeakMap<DrawingSurface, WeakMap<PlusBrush, MadePaint>>()

/** The surface paint of a brush, for a path in world units. */
export function brushPaint(rCtx: ReplayContext, brush: PlusBrush): SurfacePaint {
  if (!brush.gradient && !brush.texture && !brush.hatch) return brush.color
  const { ctx, ext } = rCtx
  const made = madePaints.get(ctx) ?? new WeakMap<PlusBrush, MadePaint>()
  madePaints.set(ctx, made)
  const { x, y } = ext?.renderingOrigin ?? { x: 0, y: 0 }
  const place = [...plusWorldMatrix(rCtx), x, y].join()
  const last = made.get(brush)
  if (last?.place === place) return last.paint
  const paint = makePaint(rCtx, brush) ?? brush.color
  made.set(brush, { place, paint })
  return paint
}

function makePaint(
  rCtx: ReplayContext,
  { gradient, texture, hatch }: PlusBrush
): SurfacePaint | null {
  const { ctx, budget, ext } = rCtx
  const world = plusWorldMatrix(rCtx)
  if (gradient) return createBrushGradient(ctx, gradient, world, budget)
  if (texture) return createBrushTexture(ctx, budget, texture)
  if (!hatch) return null
  const origin = ext?.renderingOrigin ?? { x: 0, y: 0 }
  return createHatchPattern(ctx, hatch, origin, world, plusDeviceToCanvas(rCtx))
}

/** The brush that a record names: a colour of its own or an object, as its flags say. */
export function recordBrush(
  { objectTable }: ReplayContext,
  flags: number,
  brushIdOrColor: number
): PlusBrush | null {
  if (flags & IS_COLOR) return { kind: "plus-brush", color: argbToCss(brushIdOrColor) }
  const object = objectTable.get(brushIdOrColor & 0xff)
  return object?.kind === "plus-brush" ? object : null
}
