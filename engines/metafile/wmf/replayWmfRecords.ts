/*
 * Plays a WMF by walking its records in file order and passing each to the handler registered for
 * its type number. The handlers share one player; its rCtx carries the drawing state from record
 * to record and is the result. Work left open by earlier records is finished before a record that
 * can't continue it, and finishReplay closes whatever is still open at the end.
 */
import { finishReplay } from "../emf/finishReplay.ts"
import { warn } from "../host.ts"
import { flushRasterLayer } from "../pixels/flushRasterLayer.ts"
import type { ReplayOptions, ReplayResult } from "../replay/ReplayContext.ts"
import { finishLine } from "../shapes/openLine.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { wmfBitmapRecords } from "./bitmapRecords.ts"
import { wmfClipRecords } from "./clipRecords.ts"
import { wmfObjectRecords } from "./objectRecords.ts"
import { wmfShapeRecords } from "./shapeRecords.ts"
import { wmfStateRecords } from "./stateRecords.ts"
import type { WmfHeader } from "./wmfHeader.ts"
import { createWmfPlayer } from "./WmfPlayer.ts"
import { wmfRecords } from "./wmfRecords.ts"
import { META } from "./wmfRecordTypes.ts"
import { wmfTextRecords } from "./wmfTextRecords.ts"

/** Real pictures have some thousands. */
export const MAX_RECORDS_DEFAULT = 200_000

const handlers = new Map([
  ...wmfStateRecords,
  ...wmfObjectRecords,
  ...wmfShapeRecords,
  ...wmfClipRecords,
  ...wmfBitmapRecords,
  ...wmfTextRecords
])

/** Plays a whole WMF onto a surface of the given size. */
export function replayWmfRecords(
  view: DataView,
  surface: DrawingSurface,
  header: WmfHeader,
  canvasW: number,
  canvasH: number,
  options: ReplayOptions = {}
): ReplayResult {
  const player = createWmfPlayer(view, surface, header, canvasW, canvasH, options)
  const { rCtx } = player
  const maxRecords = options.maxRecords ?? MAX_RECORDS_DEFAULT
  let count = 0
  for (const { type, dataOff, recEnd } of wmfRecords(view, header.headerSize)) {
    // Tested before counting, so a limit of 3 plays three records and warns only if a fourth
    // exists.
    if (count === maxRecords) {
      warn(`WMF record limit reached (${maxRecords}). Output may be incomplete.`)
      break
    }
    count++
    if (!rCtx.budget.takeRecord()) break
    // Successive lineTo records extend one open line, so any other type must end it before its
    // handler runs.
    if (type !== META.lineTo) finishLine(rCtx)
    if (!wmfShapeRecords.has(type) && !wmfObjectRecords.has(type)) flushRasterLayer(rCtx)
    // Types without a handler are skipped, though they still count towards both limits.
    handlers.get(type)?.(player, dataOff, recEnd)
  }
  finishReplay(rCtx)
  return rCtx
}
