import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import { emfRecords } from "../replay/emfRecords.ts"
import { PLUS } from "./plusRecordTypes.ts"
import { plusPayload, plusRecords } from "./plusStream.ts"

/** Which records of an EMF draw its picture. */
export type PictureSource = "gdi" | "plus"

const IS_DUAL = 1

/**
 * Most EMF+ pictures hold their drawing twice, as EMF+ and as plain GDI records, and would show everything
 * doubled. Others have only the header of EMF+. EMF+ is the better copy wherever it draws and all of its
 * records are known.
 */
export function choosePictureSource(
  view: DataView,
  isKnown: (recType: number) => boolean,
  budget: ConversionBudget
): PictureSource {
  let draws = false
  let isDual = false
  for (const record of emfRecords(view)) {
    const payload = plusPayload(record)
    if (!payload) continue
    for (const { type, flags } of plusRecords(record, payload.start, payload.length)) {
      // A picture inside another one is looked through each time that it is drawn.
      if (!budget.takeRecord()) return "gdi"
      if (type === PLUS.header) isDual = (flags & IS_DUAL) !== 0
      if (!isDrawing(type)) continue
      if (!isDual) return "plus"
      if (!isKnown(type)) return "gdi"
      draws = true
    }
  }
  return draws ? "plus" : "gdi"
}

function isDrawing(type: number): boolean {
  return (
    (type >= PLUS.clear && type <= PLUS.drawString) ||
    type === PLUS.drawDriverString ||
    type === PLUS.strokeFillPath
  )
}
