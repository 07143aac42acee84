import { concatClip } from "../clipping/combineClipRegions.ts"
import { IDENTITY, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { withFewShapes } from "../replay-clip/combineClip.ts"
import { reapplyPlusClip } from "../replay-clip/reapplyClipRegion.ts"
import type { PlusExtension } from "../replay/PlusState.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { plusPageToDeviceMatrix } from "./plusMatrices.ts"

const PIXEL = 2

/** Keeps the state under the id by which a later record asks for it. */
export function pushState(rCtx: ReplayContext, stackId: number): void {
  const { worldTransform, clipRegion, antiAlias, interpolationMode, pixelOffsetMode } = rCtx
  const { textRenderingHint, pageUnit, pageScale } = rCtx
  rCtx.saveIdMap.set(stackId, rCtx.saveStack.length)
  rCtx.saveStack.push({
    worldTransform,
    clipRegion,
    antiAlias,
    interpolationMode,
    pixelOffsetMode,
    textRenderingHint,
    pageUnit,
    pageScale,
    ext: { ...rCtx.ext, multiFormatSkip: undefined, pendingEffect: undefined }
  })
}

/** Brings a state back and drops all that were saved after it. Unknown ids change nothing. */
export function popState(rCtx: ReplayContext, stackId: number): void {
  const index = rCtx.saveIdMap.get(stackId)
  const saved = index === undefined ? undefined : rCtx.saveStack[index]
  if (index === undefined || !saved) return
  const { multiFormatSkip, pendingEffect } = rCtx.ext ?? {}
  const { ext, ...state } = saved
  Object.assign(rCtx, state, { ext: { ...ext, multiFormatSkip, pendingEffect } })
  rCtx.saveStack.length = index
  for (const [id, at] of rCtx.saveIdMap) if (at >= index) rCtx.saveIdMap.delete(id)
  reapplyPlusClip(rCtx)
}

/** Starts afresh inside what is drawn so far: transform and clip of outside hold around everything. */
export function beginContainer(
  rCtx: ReplayContext,
  stackId: number,
  rectTransform: Matrix | null
): void {
  const outer = plusPageToDeviceMatrix(rCtx)
  const outerClip = concatClip(rCtx.ext?.containerClip ?? null, rCtx.clipRegion)
  pushState(rCtx, stackId)
  Object.assign(plusExt(rCtx), {
    containerTransform: rectTransform ? mulMatrix(rectTransform, outer) : outer,
    containerClip: withFewShapes(rCtx, outerClip),
    tsDevice: undefined,
    compositingMode: undefined,
    compositingQuality: undefined,
    textContrast: undefined
  } satisfies PlusExtension)
  rCtx.clipRegion = null
  rCtx.worldTransform = IDENTITY
  rCtx.pageUnit = PIXEL
  rCtx.pageScale = 1
  rCtx.antiAlias = false
  rCtx.interpolationMode = undefined
  rCtx.pixelOffsetMode = undefined
  rCtx.textRenderingHint = undefined
  reapplyPlusClip(rCtx)
}

/** The rare fields, which most pictures never set. */
export function plusExt(rCtx: ReplayContext): PlusExtension {
  rCtx.ext ??= {}
  return rCtx.ext
}
