import { EMR } from "../replay/emfRecordTypes.ts"
import type { OpenLine, ReplayContext } from "../replay/ReplayContext.ts"
import { paintGdiShape } from "./paintGdiShape.ts"
import { penDash } from "./penGeometry.ts"

/** Adds a piece of a line to a target that stands where the piece begins. */
export type AddPiece = OpenLine["pieces"][number]

/** A longer line is drawn in parts: a hostile one would be a path of any length. */
const MOST_PIECES = 2000

/** Records that go on from the current position and draw nothing else. */
const continuing = new Set<number>([
  EMR.lineTo,
  EMR.polylineTo,
  EMR.polylineTo16,
  EMR.polyBezierTo,
  EMR.polyBezierTo16,
  EMR.arcTo,
  EMR.angleArc
])

export function continuesLine(recType: number): boolean {
  return continuing.has(recType)
}

/**
 * Draws a piece of a line from the current position on. Dashes go on from piece to piece, so dashed pieces
 * wait for those that follow: `finishLine` draws them as one.
 */
export function drawPiece(rCtx: ReplayContext, add: AddPiece): void {
  const { curX, curY } = rCtx.state
  const line = (rCtx.openLine ??= { from: { x: curX, y: curY }, pieces: [] })
  line.pieces.push(add)
  if (!penDash(rCtx) || line.pieces.length === MOST_PIECES) finishLine(rCtx)
}

/** Draws the line that waits for more pieces. To be called before whatever doesn't continue it. */
export function finishLine(rCtx: ReplayContext): void {
  const line = rCtx.openLine
  if (!line) return
  rCtx.openLine = null
  paintGdiShape(rCtx, {
    build: (target, map) => {
      const from = map(line.from.x, line.from.y)
      target.moveTo(from.x, from.y)
      for (const add of line.pieces) add(target, map)
    },
    fill: false,
    stroke: true
  })
}
