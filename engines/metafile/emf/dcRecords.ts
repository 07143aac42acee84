/*
 * Keeps the drawing state of GDI up to date from records that draw nothing themselves. Simple
 * values go through `set`, which reads one number and hands it to a small change function. Saves
 * go on a stack that runs in step with the save levels of the surface, so `saveDc` and `restoreDc`
 * must push and pop both together. A record too short for its fields leaves the state as it was.
 */
import { setGdiColor } from "../gdi-objects/colorRefs.ts"
import { reapplyClipRegion, reapplyPlusClip } from "../replay-clip/reapplyClipRegion.ts"
import { readColorAdjustment } from "../replay/ColorAdjustment.ts"
import type { DcState } from "../replay/DcState.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { copyMapping, type MappingInForce } from "../replay/mapping.ts"
import { recordFamily, type EmfRecordHandler } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

/** The records that set what GDI draws with, and those that save and restore it. */
export const handleEmfDcRecord = recordFamily({
  [EMR.setBkMode]: set((state, value) => {
    state.bkMode = value
  }),
  [EMR.setPolyFillMode]: set((state, value) => {
    state.polyFillMode = value
  }),
  [EMR.setRop2]: set((state, value) => {
    // There are sixteen binary raster operations, numbered from 1. Other values keep the one in
    // force.
    if (value >= 1 && value <= 16) state.rop2 = value
  }),
  [EMR.setStretchBltMode]: set((state, value) => {
    state.stretchBltMode = value
  }),
  [EMR.setColorAdjustment]: (rCtx, dataOff, recSize) => {
    // 8 bytes of record header and 24 of values.
    const adjustment = recSize >= 32 ? readColorAdjustment(rCtx.view, dataOff) : null
    if (adjustment) rCtx.state.colorAdjustment = adjustment
  },
  [EMR.setTextAlign]: set((state, value) => {
    state.textAlign = value
  }),
  [EMR.setArcDirection]: set((state, value) => {
    state.arcDirection = value
  }),
  [EMR.setMiterLimit]: set((state, value) => {
    // Some writers store the bits of a float.
    state.miterLimit = value < 0x3f800000 ? value : floatOf(value)
  }),
  [EMR.setTextColor]: set((state, value) => setGdiColor(state, "text", value)),
  [EMR.setBkColor]: set((state, value) => setGdiColor(state, "bk", value)),
  [EMR.setBrushOrgEx]: (rCtx, dataOff, recSize) => {
    if (recSize < 16) return
    rCtx.state.brushOrgX = rCtx.view.getInt32(dataOff, true)
    rCtx.state.brushOrgY = rCtx.view.getInt32(dataOff + 4, true)
  },
  [EMR.saveDc]: saveDc,
  [EMR.restoreDc]: (rCtx, dataOff, recSize) => {
    if (recSize >= 12) restoreDc(rCtx, rCtx.view.getInt32(dataOff, true))
  }
})

/**
 * Needs 12 bytes: the header of 8 and one number, read as unsigned.
 */
function set(change: (state: DcState, value: number) => void): EmfRecordHandler {
  return (rCtx, dataOff, recSize) => {
    if (recSize >= 12) change(rCtx.state, rCtx.view.getUint32(dataOff, true))
  }
}

/**
 * Reads the same 32 bits as a float: 0x41200000 gives 10. The miter limit uses it from 0x3f800000
 * on, which are the bits of 1.0, while a plain 10 lies far below and stays 10.
 */
function floatOf(bits: number): number {
  return new Float32Array(Uint32Array.of(bits).buffer)[0]!
}

/** The clip always holds the topmost level of the surface, so that it can change without the others. */
export function saveDc(rCtx: ReplayContext): void {
  const { clipRegion } = rCtx
  // The clip comes off before the surface is saved and goes back on afterwards, so the saved level
  // itself holds no clip.
  reapplyClipRegion(rCtx, null)
  // State and mapping are copied, because later records change the live ones.
  rCtx.stateStack.push({
    state: { ...rCtx.state },
    mapping: copyMapping(rCtx.mapping),
    inForce: mappingInForce(rCtx),
    clipRegion
  })
  rCtx.ctx.save()
  reapplyPlusClip(rCtx)
}

/** Negative: how many saves back. Positive: which save, from 1. One that is not there changes nothing. */
export function restoreDc(rCtx: ReplayContext, relative: number): void {
  const { stateStack } = rCtx
  // After three saves, -1 gives index 2 and undoes just the last, while 1 gives index 0 and undoes
  // all three.
  const index = relative < 0 ? stateStack.length + relative : relative - 1
  const saved = stateStack[index]
  if (!saved) return
  reapplyClipRegion(rCtx, null)
  // The level that is restored is popped too, so its objects can be put back into use below
  // without another copy.
  while (stateStack.length > index) {
    stateStack.pop()
    rCtx.ctx.restore()
  }
  rCtx.state = saved.state
  rCtx.mapping = saved.mapping
  Object.assign(rCtx, saved.inForce)
  // While EMF+ draws, the clip is not GDI's to change.
  if (rCtx.gdiDrawing) rCtx.clipRegion = saved.clipRegion
  reapplyPlusClip(rCtx)
}

/**
 * Points and extents are held by reference, so code that changes the mapping must put new ones in
 * their place; altering them would also alter the saved level.
 */
function mappingInForce(rCtx: ReplayContext): MappingInForce {
  const { useMappingMode, windowOrg, windowExt, viewportOrg, viewportExt } = rCtx
  const { deviceToCanvas, wmfLayoutRtl } = rCtx
  return {
    useMappingMode,
    windowOrg,
    windowExt,
    viewportOrg,
    viewportExt,
    deviceToCanvas,
    wmfLayoutRtl
  }
}
