/*
 * Collects shapes into rCtx.pathCmds between a begin and an end record, then paints, widens or
 * clips with them. While rCtx.inPath is set, handlers such as moveTo and drawFromCurrent append to
 * that list in surface pixels. Ending the bracket just clears the flag, so the list waits for a
 * later record. Painting and clipping empty it, while widening puts an outline in its place that a
 * following record can still use.
 */
import { opOfRegionMode } from "../clipping/regionModes.ts"
import { PathRecorder, replayAsFigures, type PathCommand } from "../geometry/pathCommands.ts"
import { widenPath } from "../pens/widenPath.ts"
import { combineClip } from "../replay-clip/combineClip.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { FIXED, type ShapePlace } from "./fixedBoxes.ts"
import { paintGdiShape } from "./paintGdiShape.ts"
import { penWidenOptions } from "./penGeometry.ts"
import { polyFillRule } from "./polyRecords.ts"
import { RasterPathBuilder } from "./RasterPathBuilder.ts"

const NULL_PEN = 5
/** What widening a point costs, in pixels. */
const WIDEN_COST = 400

/** The records around a path bracket, which collects shapes instead of drawing them. */
export const handleEmfGdiPathRecord = recordFamily({
  [EMR.beginPath]: (rCtx) => {
    clearPath(rCtx)
    rCtx.inPath = true
  },
  [EMR.endPath]: (rCtx) => {
    rCtx.inPath = false
  },
  [EMR.abortPath]: (rCtx) => {
    clearPath(rCtx)
    rCtx.inPath = false
  },
  [EMR.closeFigure]: (rCtx) => {
    // With nothing collected there is no figure to close, so no stray closePath gets to the head
    // of the list.
    if (rCtx.inPath && rCtx.pathCmds.length > 0) rCtx.pathCmds.push({ op: "closePath" })
  },
  [EMR.fillPath]: (rCtx) => paintBracketPath(rCtx, true, false),
  [EMR.strokePath]: (rCtx) => paintBracketPath(rCtx, false, true),
  [EMR.strokeAndFillPath]: (rCtx) => paintBracketPath(rCtx, true, true),
  [EMR.widenPath]: (rCtx) => {
    if (!rCtx.inPath) widenBracketPath(rCtx)
  },
  [EMR.selectClipPath]: (rCtx, dataOff, recSize) => {
    if (recSize < 12) return
    const shape = { cmds: rCtx.pathCmds, fillRule: polyFillRule(rCtx), simple: false }
    combineClip(rCtx, [shape], opOfRegionMode(rCtx.view.getUint32(dataOff, true)))
    clearPath(rCtx)
  }
})

function clearPath(rCtx: ReplayContext): void {
  rCtx.pathCmds = []
}

/** The points of a collected path lie on the surface already. */
export const onSurface: ShapePlace = {
  toSurface: (x, y) => ({ x, y }),
  toFixed: (x, y) => ({ x: Math.round(x * FIXED), y: Math.round(y * FIXED) })
}

/** The path becomes the outline of what the pen would draw along it. */
function widenBracketPath(rCtx: ReplayContext): void {
  const { pathCmds, state, budget } = rCtx
  // The low four bits hold the line style. A null pen covers nothing, so the path stays as it is
  // instead of becoming empty.
  if (pathCmds.length === 0 || (state.penStyle & 15) === NULL_PEN) return
  // The budget is asked before the work starts: 50 commands cost 50 * 400 = 20000 pixels, and a
  // refusal leaves the path unwidened.
  if (!budget.takePixels(pathCmds.length * WIDEN_COST)) return
  const raster = new RasterPathBuilder()
  replayAsFigures(raster, pathCmds, onSurface.toFixed)
  const outline = widenPath(raster.path, penWidenOptions(rCtx))
  const widened = new PathRecorder()
  for (const { pts } of outline) {
    for (let i = 0; i < pts.length; i += 2) {
      // The outline comes back in the fixed-point units of toFixed, and dividing by FIXED returns
      // it to the surface pixels that pathCmds holds.
      const [x, y] = [pts[i]! / FIXED, pts[i + 1]! / FIXED]
      if (i === 0) widened.moveTo(x, y)
      else widened.lineTo(x, y)
    }
    widened.closePath()
  }
  rCtx.pathCmds = widened.cmds
}

/** Painting uses the path up. */
function paintBracketPath(rCtx: ReplayContext, fill: boolean, stroke: boolean): void {
  if (rCtx.inPath) return
  // With both asked for, the pen must also follow the edge that closes the filling; a stroke alone
  // leaves open figures open.
  const cmds = fill && stroke ? closeAllFigures(rCtx.pathCmds) : rCtx.pathCmds
  paintGdiShape(rCtx, {
    build: (target, map) => replayAsFigures(target, cmds, map),
    place: onSurface,
    fill,
    stroke,
    fillRule: polyFillRule(rCtx)
  })
  clearPath(rCtx)
}

function closeAllFigures(cmds: readonly PathCommand[]): readonly PathCommand[] {
  const closed: PathCommand[] = []
  for (const cmd of cmds) {
    const last = closed.at(-1)
    // A new figure begins while the one before is open: move, line, move, line becomes move, line,
    // close, move, line, and the check after the loop closes the last.
    if (cmd.op === "moveTo" && last && last.op !== "closePath") closed.push({ op: "closePath" })
    closed.push(cmd)
  }
  if (closed.length > 0 && closed.at(-1)!.op !== "closePath") closed.push({ op: "closePath" })
  return closed
}
