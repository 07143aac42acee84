/*
 * Turns one gradient record into painted rectangles or triangles. readRecord decodes it once, with
 * vertices already mapped to the surface, and returns just the mesh parts whose vertex numbers
 * exist, so the handler can look vertices up unchecked. The handler then picks one pair of
 * painters for the whole record, pixel writers or canvas drawing, and pays from the shared budget
 * before each part.
 */
import type { Point } from "../geometry/Matrix.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { gmapPoint } from "../replay/mapping.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { drawsPixels } from "../shapes/paintShapePixels.ts"
import { drawPicture } from "../software-canvas/drawPicture.ts"
import { paintRectPixels, paintTrianglePixels } from "./paintGradientPixels.ts"

/**
 * Counts above this reject the whole record before an array is built from them.
 */
const MOST = 1_000_000
/** What a rectangle or triangle costs before it is painted, in pixels. */
const PART_COST = 2500
/**
 * A mode that is neither this nor TRIANGLE is painted as rectangles from left to right.
 */
const RECT_VERTICAL = 1
const TRIANGLE = 2

/** In surface pixels, with red, green and blue up to 255. */
export interface Vertex extends Point {
  readonly rgb: readonly [number, number, number]
}

interface GradientRecord {
  readonly mode: number
  readonly vertices: readonly Vertex[]
  /** Vertex numbers: three a triangle, two a rectangle. */
  readonly mesh: readonly (readonly number[])[]
}

/** The record that fills rectangles and triangles from colour to colour. */
export const handleEmfGdiGradientRecord = recordFamily({
  [EMR.gradientFill]: (rCtx, dataOff, recSize) => {
    const record = readRecord(rCtx, dataOff, recSize)
    if (!record) return
    const [rectangle, triangle] = drawsPixels(rCtx)
      ? [paintRectPixels, paintTrianglePixels]
      : [paintRect, paintTriangle]
    for (const part of record.mesh) {
      // Once the budget runs out the remaining parts are dropped, but those already painted stay.
      if (!rCtx.budget.takePixels(PART_COST)) return
      // A rectangle has two vertex numbers, so c is undefined there and must be used by the
      // triangle branch alone.
      const [a, b, c] = part.map((vertex) => record.vertices[vertex]!)
      if (record.mode === TRIANGLE) triangle(rCtx, a!, b!, c!)
      else rectangle(rCtx, a!, b!, record.mode === RECT_VERTICAL)
    }
  }
})

function readRecord(rCtx: ReplayContext, dataOff: number, recSize: number): GradientRecord | null {
  if (recSize < 36) return null
  const { view } = rCtx
  const nVer = view.getUint32(dataOff + 16, true)
  const nTri = view.getUint32(dataOff + 20, true)
  const mode = view.getUint32(dataOff + 24, true)
  const corners = mode === TRIANGLE ? 3 : 2
  const meshOff = dataOff + 28 + nVer * 16
  if (nVer > MOST || nTri > MOST || meshOff + nTri * corners * 4 > recSize) return null
  const vertices = Array.from({ length: nVer }, (_, index) => {
    const at = dataOff + 28 + index * 16
    // Dividing by 257 maps 16 bits onto 0 to 255 exactly: 65535 becomes 255 and 51400 becomes 200.
    // Other values may keep a fraction.
    const channel = (offset: number) => view.getUint16(at + offset, true) / 257
    return {
      ...gmapPoint(rCtx, view.getInt32(at, true), view.getInt32(at + 4, true)),
      rgb: [channel(8), channel(10), channel(12)] as const
    }
  })
  const mesh = Array.from({ length: nTri }, (_, index) =>
    Array.from({ length: corners }, (_, corner) =>
      view.getUint32(meshOff + (index * corners + corner) * 4, true)
    )
  )
  // With three vertices, a triangle 0, 1, 3 is dropped here while its neighbours are kept.
  return { mode, vertices, mesh: mesh.filter((part) => part.every((vertex) => vertex < nVer)) }
}

function paintRect({ ctx }: ReplayContext, u: Vertex, v: Vertex, vertical: boolean): void {
  const gradient = vertical
    ? ctx.createLinearGradient(0, u.y, 0, v.y)
    : ctx.createLinearGradient(u.x, 0, v.x, 0)
  gradient.addColorStop(0, cssRgb(u))
  gradient.addColorStop(1, cssRgb(v))
  ctx.fillStyle = gradient
  // If v lies left of or above u, the width or height is negative. Canvas accepts that, and the
  // gradient line runs backwards with it, so either corner may come first.
  ctx.fillRect(u.x, u.y, v.x - u.x, v.y - u.y)
}

function cssRgb({ rgb }: Vertex): string {
  return `rgb(${rgb.map(Math.round).join(",")})`
}

/** Colours change evenly, so a small picture of them, drawn larger, is as good as one of every pixel. */
const PICTURE_SIDE = 64

/** Cut out of a rectangle whose colours go on beyond the triangle, so that its edges stay sharp. */
function paintTriangle({ ctx, budget }: ReplayContext, a: Vertex, b: Vertex, c: Vertex): void {
  // Twice the signed area. Its sign depends on the winding, but the shares below divide by it, so
  // the sign cancels. Zero means the vertices lie on one line, and must return before that
  // division.
  const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)
  const left = Math.min(a.x, b.x, c.x)
  const top = Math.min(a.y, b.y, c.y)
  const box = {
    x: left,
    y: top,
    w: Math.max(a.x, b.x, c.x) - left,
    h: Math.max(a.y, b.y, c.y) - top
  }
  if (area === 0 || !budget.takePixels(PICTURE_SIDE ** 2)) return
  const data = new Uint8ClampedArray(PICTURE_SIDE ** 2 * 4)
  for (let i = 0; i < PICTURE_SIDE ** 2; i++) {
    // Samples the middle of each picture cell: in a box 128 wide, the first column is taken at
    // box.x + 1.
    const x = box.x + (((i % PICTURE_SIDE) + 0.5) / PICTURE_SIDE) * box.w
    const y = box.y + ((Math.floor(i / PICTURE_SIDE) + 0.5) / PICTURE_SIDE) * box.h
    // v and w are the shares of b and c, and a gets what is left. At b itself v is 1 and w is 0.
    const v = ((x - a.x) * (c.y - a.y) - (c.x - a.x) * (y - a.y)) / area
    const w = ((b.x - a.x) * (y - a.y) - (x - a.x) * (b.y - a.y)) / area
    for (const channel of [0, 1, 2] as const) {
      // Beyond the triangle a share can be negative or above 1; the clamped array then holds the
      // colour within 0 to 255.
      data[i * 4 + channel] = a.rgb[channel] * (1 - v - w) + b.rgb[channel] * v + c.rgb[channel] * w
    }
    data[i * 4 + 3] = 255
  }
  // The clip would otherwise stay on the context and cut off later parts.
  ctx.save()
  ctx.beginPath()
  ctx.moveTo(a.x, a.y)
  ctx.lineTo(b.x, b.y)
  ctx.lineTo(c.x, c.y)
  ctx.closePath()
  ctx.clip()
  ctx.imageSmoothingEnabled = true
  drawPicture(ctx, { kind: "rgba", data, width: PICTURE_SIDE, height: PICTURE_SIDE }, box)
  ctx.restore()
}
