import { argbToCss } from "../colour/cssColors.ts"
import { plusWorldMatrix } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { SurfacePaint } from "../surface/DrawingSurface.ts"
import { createBrushGradient } from "./createBrushGradient.ts"
import type { PlusBrush } from "./PlusBrush.ts"

const IS_COLOR = 0x8000

/** The surface paint of a brush, for a path in world units. */
export function brushPaint(rCtx: ReplayContext, brush: PlusBrush): SurfacePaint {
  const gradient =
    brush.gradient && createBrushGradient(rCtx.ctx, brush.gradient, plusWorldMatrix(rCtx))
  return gradient ?? brush.color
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
