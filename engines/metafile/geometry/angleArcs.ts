import { polygonTrig } from "./polygonTrig.ts"

/** A part of an arc that one curve can follow, in degrees. */
export interface QuadrantPiece {
  readonly from: number
  readonly to: number
  /** True for the first piece of each arc that was split. */
  readonly first: boolean
}

const MOST_TURNS = 8

/** The pieces in which GDI draws an arc of any sweep: whole turns come as arcs of their own. */
export function angleArcPieces(startDeg: number, sweepDeg: number): QuadrantPiece[] {
  const sign = sweepDeg < 0 ? -1 : 1
  const turns = Math.min(MOST_TURNS, Math.floor(Math.abs(sweepDeg) / 360))
  const end = startDeg + sweepDeg - sign * turns * 360
  const pieces = splitArc(startDeg, end)
  for (let turn = 1; turn <= turns; turn++) {
    const start = startDeg + sign * 360 * turn
    pieces.push(...splitArc(end + sign * 360 * (turn - 1), start))
    pieces.push(...splitArc(start, end + sign * 360 * turn))
  }
  return pieces
}

/** Cuts at every quarter. An end that lies on one gives a piece without length, as GDI has it. */
function splitArc(a: number, b: number): QuadrantPiece[] {
  if (Math.abs(b - a) < 90) return [{ from: a, to: b, first: true }]
  const lo = Math.min(a, b)
  const hi = Math.max(a, b)
  const count = Math.floor(hi / 90) - Math.floor(lo / 90) + 1
  const cuts: number[] = []
  for (let cut = (Math.floor(lo / 90) + 1) * 90; cut < hi; cut += 90) cuts.push(cut)
  const stops = [a, ...(b < a ? cuts.toReversed() : cuts), b]
  while (stops.length <= count) stops.push(b)
  return stops.slice(1).map((to, index) => ({ from: stops[index]!, to, first: index === 0 }))
}

/** Control points and end of the curve for one piece; angles run counter-clockwise on screen. */
export function circularArcBezier(
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  fromDeg: number,
  toDeg: number
): readonly [number, number, number, number, number, number] {
  const a = (fromDeg * Math.PI) / 180
  const b = (toDeg * Math.PI) / 180
  const k = (4 / 3) * Math.tan((b - a) / 4)
  const from = polygonTrig(a)
  const to = polygonTrig(b)
  return [
    cx + rx * from.cos - k * rx * from.sin,
    cy - ry * from.sin - k * ry * from.cos,
    cx + rx * to.cos + k * rx * to.sin,
    cy - ry * to.sin + k * ry * to.cos,
    cx + rx * to.cos,
    cy - ry * to.sin
  ]
}
