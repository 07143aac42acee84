/*
 * Reads the brushes, pens, paths, regions, images and text settings that later records refer to,
 * and keeps them in the object table. The feeder collects the data and calls back with a whole
 * object, whose flags then give both its type and its slot.
 */
import { parseEmfPlusBrushObject } from "../plus-brushes/parseEmfPlusBrushObject.ts"
import { feedEmfPlusObjectRecord } from "../plus-objects/feedEmfPlusObjectRecord.ts"
import { parsePlusImage, parsePlusImageAttributes } from "../plus-objects/parsePlusImage.ts"
import { parsePlusPen } from "../plus-pens/parsePlusPen.ts"
import { parseEmfPlusRegionObject } from "../plus/parseEmfPlusRegionObject.ts"
import { parsePlusPath } from "../plus/parsePlusPath.ts"
import { plusRecordTable } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import type { PlusObject } from "../replay/PlusState.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { parseEmfPlusFontObject, parsePlusStringFormat } from "../text/parsePlusFont.ts"

/** Reads an object between two places. `key` counts the objects of a picture. */
type PlusObjectParser = (
  view: DataView,
  off: number,
  end: number,
  key: number,
  decoded: ReplayContext["decodedImages"]["pictures"]
) => PlusObject | null

/** By the object type that stands in the flags of the record. */
const parsers: Partial<Record<number, PlusObjectParser>> = {
  // The decoded picture is looked up only if the parser asks for it.
  1: (view, off, end, key, decoded) =>
    parseEmfPlusBrushObject(view, off, end, () => decoded.get(key)),
  2: (view, off, end, key, decoded) => parsePlusPen(view, off, end, () => decoded.get(key)),
  3: parsePlusPath,
  // This parser and that of fonts take a length instead of an end: an object from 20 to 60 passes
  // 40.
  4: (view, off, end) => parseEmfPlusRegionObject(view, off, end - off),
  5: parsePlusImage,
  6: (view, off, end) => parseEmfPlusFontObject(view, off, end - off),
  7: parsePlusStringFormat,
  8: parsePlusImageAttributes
}

/** The record that puts an object into the table. */
export const plusObjectRecords = plusRecordTable({
  [PLUS.object]: ({ view, plusObjects, objectTable, decodedImages }, flags, dataOff, dataSize) =>
    feedEmfPlusObjectRecord(plusObjects, view, flags, dataOff, dataSize, (whole) => {
      // Flags of 0x0203 choose parser 2 and slot 3. A type without a parser ends like a failed
      // read.
      const parse = parsers[whole.flags >> 8]
      const { pictures } = decodedImages
      const object = parse?.(whole.view, whole.start, whole.end, whole.cacheKey, pictures)
      // A failed read empties the slot, so later records find nothing there instead of the object
      // that was to be replaced.
      if (object) objectTable.set(whole.flags & 0xff, object)
      else objectTable.delete(whole.flags & 0xff)
    })
})
