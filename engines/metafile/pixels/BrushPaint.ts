import { affordedBrush, hatchBit, type RealizedBrush } from "../gdi-objects/realizeBrush.ts"
import type { PixelTile } from "../replay/GdiObject.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { PatternOperand } from "./rop3.ts"

/** What the brush paints, surface pixel by surface pixel. */
export type BrushPaint =
  | { readonly kind: "solid"; readonly rgb: number }
  | {
      readonly kind: "tile"
      readonly tile: PixelTile
      /** From a surface pixel to a device pixel of the picture. */
      readonly toDevice: (x: number, y: number) => readonly [x: number, y: number]
      readonly orgX: number
      readonly orgY: number
      /** One flag a cell of the tile, 1 where it leaves the surface as it is. */
      readonly skip?: Uint8Array
    }

const TRANSPARENT = 1

/** The paint of the current brush, or null for one that paints nothing. */
export function brushPaint2(rCtx: ReplayContext): BrushPaint | null {
  const { state } = rCtx
  const brush = affordedBrush(rCtx)
  if (brush.kind === "none") return null
  if (brush.kind === "solid") return brush
  const hatch = state.brushPattern?.kind === "hatch" ? state.brushPattern.hatch : null
  return {
    kind: "tile",
    tile: brush,
    toDevice: (x, y) => devicePixelAt(rCtx, x, y),
    orgX: state.brushOrgX,
    orgY: state.brushOrgY,
    ...(hatch !== null && state.bkMode === TRANSPARENT && { skip: hatchBackgroundMask(hatch) })
  }
}

/** Whether the paint leaves this surface pixel as it is. */
export function skipped(paint: BrushPaint, x: number, y: number): boolean {
  if (paint.kind === "solid" || !paint.skip) return false
  const [dx, dy] = paint.toDevice(x, y)
  return paint.skip[cellAt(paint.tile, dx - paint.orgX, dy - paint.orgY)] === 1
}

export function paintColorAt(paint: BrushPaint, x: number, y: number): number {
  if (paint.kind === "solid") return paint.rgb
  const [dx, dy] = paint.toDevice(x, y)
  return paint.tile.rgb[cellAt(paint.tile, dx - paint.orgX, dy - paint.orgY)]!
}

/** The brush as an operand of raster operations. Tiles keep their place on the picture's device pixels. */
export function patternOperand(rCtx: ReplayContext, brush: RealizedBrush): PatternOperand {
  if (brush.kind === "none") return 0
  if (brush.kind === "solid") return brush.rgb
  const { brushOrgX, brushOrgY } = rCtx.state
  return (x, y) => {
    const [dx, dy] = devicePixelAt(rCtx, x, y)
    return brush.rgb[cellAt(brush, dx - brushOrgX, dy - brushOrgY)]!
  }
}

function devicePixelAt(
  { bounds, sx, sy }: ReplayContext,
  x: number,
  y: number
): readonly [number, number] {
  return [
    Math.floor(bounds.left + (x + 0.5) / (sx || 1)),
    Math.floor(bounds.top + (y + 0.5) / (sy || 1))
  ]
}

function cellAt({ width, height }: PixelTile, x: number, y: number): number {
  return modulo(y, height) * width + modulo(x, width)
}

function modulo(value: number, by: number): number {
  return ((value % by) + by) % by
}

function hatchBackgroundMask(hatch: number): Uint8Array {
  return Uint8Array.from({ length: 64 }, (_, i) => (hatchBit(hatch, i & 7, i >> 3) ? 0 : 1))
}
