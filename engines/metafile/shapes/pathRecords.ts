import { combineClipRegions } from "../clipping/combineClipRegions.ts"
import { reapplyPlusClip } from "../clipping/reapplyClipRegion.ts"
import { opOfRegionMode } from "../clipping/regionModes.ts"
import { replayGdiPathCmds, type PathCommand } from "../geometry/pathCommands.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { paintGdiShape } from "./paintGdiShape.ts"
import { polyFillRule } from "./polyRecords.ts"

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
    if (rCtx.inPath && rCtx.pathCmds.length > 0) rCtx.pathCmds.push({ op: "closePath" })
  },
  [EMR.fillPath]: (rCtx) => paintBracketPath(rCtx, true, false),
  [EMR.strokePath]: (rCtx) => paintBracketPath(rCtx, false, true),
  [EMR.strokeAndFillPath]: (rCtx) => paintBracketPath(rCtx, true, true),
  [EMR.selectClipPath]: (rCtx, dataOff, recSize) => {
    if (recSize < 12) return
    const shape = { cmds: rCtx.pathCmds, fillRule: polyFillRule(rCtx), simple: false }
    const op = opOfRegionMode(rCtx.view.getUint32(dataOff, true))
    const domain = { x: 0, y: 0, w: rCtx.canvasW, h: rCtx.canvasH }
    rCtx.clipRegion = combineClipRegions(rCtx.clipRegion, [shape], op, domain).region
    reapplyPlusClip(rCtx)
    clearPath(rCtx)
  }
})

function clearPath(rCtx: ReplayContext): void {
  rCtx.pathCmds = []
  rCtx.rasterPath = null
}

/** Painting uses the path up. */
function paintBracketPath(rCtx: ReplayContext, fill: boolean, stroke: boolean): void {
  if (rCtx.inPath) return
  const cmds = fill && stroke ? closeAllFigures(rCtx.pathCmds) : rCtx.pathCmds
  paintGdiShape(rCtx, {
    build: (target) => replayGdiPathCmds(target, cmds),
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
    if (cmd.op === "moveTo" && last && last.op !== "closePath") closed.push({ op: "closePath" })
    closed.push(cmd)
  }
  if (closed.length > 0 && closed.at(-1)!.op !== "closePath") closed.push({ op: "closePath" })
  return closed
}
