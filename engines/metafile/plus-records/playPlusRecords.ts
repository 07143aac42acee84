import { plusImageRecords } from "../plus-images/imageRecords.ts"
import type { PlusRecordTable } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { plusRecords } from "../plus/plusStream.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { plusTextRecords } from "../text/plusTextRecords.ts"
import { plusClipRecords } from "./clipRecords.ts"
import { plusDrawingRecords } from "./drawingRecords.ts"
import { plusObjectRecords } from "./objectRecords.ts"
import { plusStateRecords } from "./stateRecords.ts"
import { plusTerminalRecords } from "./terminalRecords.ts"

/** Each family adds its table here; no two know the same type. */
const families = (): readonly PlusRecordTable[] => [
  plusStateRecords,
  plusTerminalRecords,
  plusClipRecords,
  plusObjectRecords,
  plusDrawingRecords,
  plusImageRecords,
  plusTextRecords
]

let handlers: PlusRecordTable | null = null

/** Made at the first use: pictures hold pictures, so the families import this file in turn. */
function allHandlers(): PlusRecordTable {
  handlers ??= new Map(families().flatMap((family) => Array.from(family)))
  return handlers
}

export function isKnownPlusRecord(recType: number): boolean {
  return allHandlers().has(recType)
}

/** Plays the EMF+ records of a comment, which begin at `start` of the record in view. */
export function playPlusRecords(
  rCtx: ReplayContext,
  record: DataView,
  start: number,
  length: number
): void {
  const before = rCtx.view
  rCtx.view = record
  try {
    for (const { type, flags, dataOff, dataSize } of plusRecords(record, start, length)) {
      if (!rCtx.budget.takeRecord()) return
      // After this record GDI draws, until EMF+ goes on.
      rCtx.gdiDrawing = type === PLUS.getDc && rCtx.drawsGdi
      allHandlers().get(type)?.(rCtx, flags, dataOff, dataSize)
    }
  } finally {
    rCtx.view = before
  }
}
