/*
 * Plays the records that set the coordinate mapping and the world transform. Those for origins,
 * extents and the map mode change `rCtx.mapping` and then call `applyEmfMapping`, while the two
 * for the world transform only replace `state.worldTransform`. Each handler first checks
 * `recSize`, which includes the 8 bytes of type and size before the fields.
 */
import { type Matrix, IDENTITY, mulMatrix } from "../geometry/Matrix.ts"
import { EMR } from "./emfRecordTypes.ts"
import {
  applyEmfMapping,
  canSetExtents,
  fixIsotropic,
  scaleExtent,
  setMapMode,
  type MappingRecord
} from "./mapping.ts"
import { recordFamily, type EmfRecordHandler } from "./recordFamily.ts"
import type { ReplayContext } from "./ReplayContext.ts"

/** The records that place logical units on the device. */
export const handleEmfMappingRecord = recordFamily({
  [EMR.setMapMode]: (rCtx, dataOff, recSize) => {
    if (recSize < 12) return
    setMapMode(rCtx.mapping, rCtx.view.getUint32(dataOff, true))
    applyEmfMapping(rCtx)
  },
  [EMR.setWindowOrgEx]: pair((m, x, y) => {
    m.winOrg = { x, y }
  }),
  [EMR.setViewportOrgEx]: pair((m, x, y) => {
    m.vpOrg = { x, y }
  }),
  [EMR.setWindowExtEx]: pair((m, cx, cy) => {
    // A refused change keeps the old extent, so no zero gets in here; `pair` applies the mapping
    // all the same.
    if (!canSetExtents(m) || cx === 0 || cy === 0) return
    m.winExt = { cx, cy }
    fixIsotropic(m)
  }),
  [EMR.setViewportExtEx]: pair((m, cx, cy) => {
    if (!canSetExtents(m) || cx === 0 || cy === 0) return
    m.vpExt = { cx, cy }
    fixIsotropic(m)
  }),
  [EMR.scaleWindowExtEx]: scale(false),
  [EMR.scaleViewportExtEx]: scale(true),
  [EMR.setWorldTransform]: (rCtx, dataOff, recSize) => {
    if (recSize < 32) return
    rCtx.state.worldTransform = readXform(rCtx.view, dataOff)
  },
  [EMR.modifyWorldTransform]: (rCtx, dataOff, recSize) => {
    // 8 bytes of type and size, 24 of matrix and 4 of mode.
    if (recSize < 36) return
    const { state } = rCtx
    const matrix = readXform(rCtx.view, dataOff)
    const mode = rCtx.view.getUint32(dataOff + 24, true)
    if (mode === 1) state.worldTransform = IDENTITY
    // The order of the factors is all that sets modes 2 and 3 apart. An unknown mode leaves the
    // transform alone.
    if (mode === 2) state.worldTransform = mulMatrix(matrix, state.worldTransform)
    if (mode === 3) state.worldTransform = mulMatrix(state.worldTransform, matrix)
    if (mode === 4) state.worldTransform = matrix
  }
})

/** For the records of two whole numbers that change the mapping record. */
function pair(change: (m: MappingRecord, x: number, y: number) => void): EmfRecordHandler {
  // The table above calls `pair` and `scale` while the module loads, which works because function
  // declarations are hoisted.
  return (rCtx, dataOff, recSize) => {
    if (recSize < 16) return
    change(rCtx.mapping, rCtx.view.getInt32(dataOff, true), rCtx.view.getInt32(dataOff + 4, true))
    applyEmfMapping(rCtx)
  }
}

function scale(viewport: boolean): EmfRecordHandler {
  return (rCtx: ReplayContext, dataOff, recSize) => {
    if (recSize < 24) return
    const at = (index: number) => rCtx.view.getInt32(dataOff + index * 4, true)
    scaleExtent(rCtx, viewport, at(0), at(1), at(2), at(3))
  }
}

/** Six 32-bit floats. One that is no number would make the rest of the picture vanish. */
export function readXform(view: DataView, offset: number): Matrix {
  const at = (index: number) => view.getFloat32(offset + index * 4, true)
  const matrix: Matrix = [at(0), at(1), at(2), at(3), at(4), at(5)]
  // One bad value discards all six.
  return matrix.every((value) => Number.isFinite(value)) ? matrix : IDENTITY
}
