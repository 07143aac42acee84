import { flushRasterLayer } from "../pixels/flushRasterLayer.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { finishLine } from "../shapes/openLine.ts"

/** Shows what is still held back, and closes every save level that the records left open. */
export function finishReplay(rCtx: ReplayContext): void {
  finishLine(rCtx)
  flushRasterLayer(rCtx)
  for (let open = rCtx.clipSaveDepth + rCtx.stateStack.length; open > 0; open--) rCtx.ctx.restore()
  rCtx.clipSaveDepth = 0
  rCtx.clipHeld = null
  rCtx.stateStack.length = 0
}
