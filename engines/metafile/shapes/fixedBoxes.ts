import type { Point } from "../geometry/Matrix.ts"
import { gdiDeviceMatrix, gmapPoint, hasWorldRotation } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { penIsCosmetic } from "./penGeometry.ts"

/** Sixteenths of a surface pixel make a whole one. */
export const FIXED = 16

/** From logical units to those of a target. */
export type MapPoint = (x: number, y: number) => Point

/** In logical units. */
export interface LogicalBox {
  readonly l: number
  readonly t: number
  readonly r: number
  readonly b: number
}

/** The frame of a shape in sixteenths of a surface pixel: a corner and the two edges that leave it. */
export interface FixBox {
  readonly ax: number
  readonly ay: number
  readonly exx: number
  readonly exy: number
  readonly eyx: number
  readonly eyy: number
}

const NULL_PEN = 5
const INSIDE_FRAME = 6
/** Of a shape without an outline, on each side. */
const QUARTER_PIXEL = 4

/** A logical point in sixteenths of a surface pixel, as GDI rounds it. */
export function fixPoint(rCtx: ReplayContext, x: number, y: number): Point {
  const [a, b, c, d, e, f] = gdiDeviceMatrix(rCtx)
  return {
    x: Math.round((a * x + c * y) * FIXED) + Math.round(e * FIXED),
    y: Math.round((b * x + d * y) * FIXED) + Math.round(f * FIXED)
  }
}

function fixBox(rCtx: ReplayContext, { l, t, r, b }: LogicalBox): FixBox {
  const { x: ax, y: ay } = fixPoint(rCtx, l, t)
  const right = fixPoint(rCtx, r, t)
  const below = fixPoint(rCtx, l, b)
  return { ax, ay, exx: right.x - ax, exy: right.y - ay, eyx: below.x - ax, eyy: below.y - ay }
}

function isAxisBox({ exy, eyx }: FixBox): boolean {
  return exy === 0 && eyx === 0
}

/** Where GDI draws the shape that a box frames: on the surface, and in sixteenths of its pixels. */
export interface ShapePlace {
  readonly toSurface: MapPoint
  readonly toFixed: MapPoint
}

export function placeShape(
  rCtx: ReplayContext,
  box: LogicalBox,
  kind: "rectangle" | "curve"
): ShapePlace {
  const whole = fixBox(rCtx, box)
  const inset = insideFrameInset(rCtx, whole, kind === "rectangle")
  if (inset) {
    const toFixed = boxMap(box, insetFixBox(whole, inset))
    const toSurface = (x: number, y: number) => {
      const point = toFixed(x, y)
      return { x: point.x / FIXED, y: point.y / FIXED }
    }
    return { toSurface, toFixed }
  }
  const snapped =
    kind === "rectangle" ? cosmeticRectangleBox(rCtx, whole) : curvedFixBox(rCtx, whole)
  return { toSurface: (x, y) => gmapPoint(rCtx, x, y), toFixed: boxMap(box, snapped) }
}

/** Takes what lies in a logical box to the same place in its frame. */
function boxMap({ l, t, r, b }: LogicalBox, { ax, ay, exx, exy, eyx, eyy }: FixBox): MapPoint {
  return (x, y) => {
    const u = r === l ? 0 : (x - l) / (r - l)
    const v = b === t ? 0 : (y - t) / (b - t)
    return { x: Math.round(ax + u * exx + v * eyx), y: Math.round(ay + u * exy + v * eyy) }
  }
}

interface FrameInset {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

/** How far a shape moves in so that a pen for that purpose stays inside its frame; null where it doesn't. */
function insideFrameInset(rCtx: ReplayContext, box: FixBox, rectangle: boolean): FrameInset | null {
  const { state } = rCtx
  if ((state.penStyle & 15) !== INSIDE_FRAME || !isAxisBox(box) || hasWorldRotation(rCtx)) {
    return null
  }
  const [a, , , d] = gdiDeviceMatrix(rCtx)
  const px = rCtx.sx || 1
  const py = rCtx.sy || 1
  const widthX = (Math.abs(state.penWidth * a) / px) * FIXED
  const widthY = (Math.abs(state.penWidth * d) / py) * FIXED
  const [wx, wy] = [Math.round(widthX), Math.round(widthY)]
  const isThin = widthX < 1.5 * FIXED && widthY < 1.5 * FIXED
  if (isThin || Math.abs(box.exx) / px < wx || Math.abs(box.eyy) / py < wy) return null
  const [less, more] = [Math.floor(wx / 2), Math.ceil(wx / 2)]
  const top = Math.round(Math.ceil(wy / 2) * py)
  return {
    left: Math.round((rectangle ? more : less) * px),
    // The right corners of a rectangle lie a sixteenth further in when the width is odd.
    right: Math.round(more * px),
    top,
    bottom: top
  }
}

function insetFixBox({ ax, ay, exx, eyy }: FixBox, inset: FrameInset): FixBox {
  const [dx, dy] = [Math.sign(exx), Math.sign(eyy)]
  return {
    ax: ax + dx * inset.left,
    ay: ay + dy * inset.top,
    exx: exx - dx * (inset.left + inset.right),
    exy: 0,
    eyx: 0,
    eyy: eyy - dy * (inset.top + inset.bottom)
  }
}

/** A thin outline runs through whole pixels: both corners move on to the next ones. */
function cosmeticRectangleBox(rCtx: ReplayContext, box: FixBox): FixBox {
  const style = rCtx.state.penStyle & 15
  const isThin = penIsCosmetic(rCtx) && style !== NULL_PEN && style !== INSIDE_FRAME
  if (!isThin || !isAxisBox(box) || box.exx === 0 || box.eyy === 0) return box
  const [ax, ay] = [nextPixel(box.ax), nextPixel(box.ay)]
  const exx = nextPixel(box.ax + box.exx) - ax
  return { ax, ay, exx, exy: 0, eyx: 0, eyy: nextPixel(box.ay + box.eyy) - ay }
}

function nextPixel(value: number): number {
  return Math.ceil(value / FIXED) * FIXED
}

/** Without an outline, a curved shape on whole pixels grows a little. */
function curvedFixBox(rCtx: ReplayContext, box: FixBox): FixBox {
  const { ax, ay, exx, eyy } = box
  const isWhole = [ax, ay, exx, eyy].every((value) => value % FIXED === 0)
  if ((rCtx.state.penStyle & 15) !== NULL_PEN || !isAxisBox(box) || !isWhole) return box
  const [dx, dy] = [Math.sign(exx) * QUARTER_PIXEL, Math.sign(eyy) * QUARTER_PIXEL]
  return { ...box, ax: ax - dx, ay: ay - dy, exx: exx + 2 * dx, eyy: eyy + 2 * dy }
}
