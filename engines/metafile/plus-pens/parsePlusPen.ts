/*
 * Decodes a pen from little-endian bytes: a head of 20 bytes, then optional fields chosen by flag
 * bits, then the brush. One cursor, `at`, is shared by all the small readers, so the order of
 * their calls decides which bytes each one gets. A field that is not flagged takes up no bytes,
 * and its key is missing from the result.
 */
import type { Matrix } from "../geometry/Matrix.ts"
import { parseEmfPlusBrushObject } from "../plus-brushes/parseEmfPlusBrushObject.ts"
import type { TextureFileReader } from "../plus-brushes/parseTextureBrush.ts"
import { readTransform } from "../plus-brushes/readBrushData.ts"
import type { PlusLineCap, PlusPen } from "../plus-objects/PlusPen.ts"
import { CUSTOM_DASH } from "./DevicePen.ts"
import { parsePlusLineCap } from "./parsePlusLineCap.ts"

const PEN = {
  transform: 0x0001,
  startCap: 0x0002,
  endCap: 0x0004,
  join: 0x0008,
  miterLimit: 0x0010,
  lineStyle: 0x0020,
  dashedLineCap: 0x0040,
  dashedLineOffset: 0x0080,
  dashedLine: 0x0100,
  nonCenter: 0x0200,
  compoundLine: 0x0400,
  customStartCap: 0x0800,
  customEndCap: 0x1000
} as const
const MAX_PEN_ARRAY = 65_536
const BLACK = "rgba(0,0,0,1)"

/** The pen object between two places, or null when it does not fit. */
export function parsePlusPen(
  view: DataView,
  off: number,
  end: number,
  readTextureFile?: TextureFileReader
): PlusPen | null {
  if (off + 20 > end) return null
  const flags = view.getUint32(off + 8, true)
  let at = off + 20
  const field = <Value>(flag: number, size: number, read: (at: number) => Value) => {
    // An absent field must leave `at` alone, or each later one would be read from the wrong place.
    if (!(flags & flag) || at + size > end) return undefined
    const value = read(at)
    at += size
    return value
  }
  const whole = (flag: number) => field(flag, 4, (at) => view.getInt32(at, true))
  const float = (flag: number) => field(flag, 4, (at) => view.getFloat32(at, true))
  const floats = (flag: number) => {
    const count = field(flag, 4, (at) => view.getUint32(at, true))
    if (count === undefined) return undefined
    // The stored count is not relied on for the size of the list: a count of 1000 with 12 bytes
    // left gives 3 numbers.
    const fits = Math.min(count, MAX_PEN_ARRAY, Math.floor((end - at) / 4))
    const list = Array.from({ length: fits }, (_, index) => view.getFloat32(at + index * 4, true))
    at += fits * 4
    return list
  }
  const cap = (flag: number): PlusLineCap | undefined => {
    const size = field(flag, 4, (at) => view.getUint32(at, true))
    if (size === undefined || at + size > end) return undefined
    const read = parsePlusLineCap(view, at, at + size)
    // Moves on even when the cap came back as null, so that the end cap and the brush are still
    // found.
    at += size
    return read ?? undefined
  }
  // In the order in which the file has them.
  const fields = {
    transform: field<Matrix>(PEN.transform, 24, (at) => readTransform(view, at)),
    startCap: whole(PEN.startCap),
    endCap: whole(PEN.endCap),
    lineJoin: whole(PEN.join),
    miterLimit: float(PEN.miterLimit),
    dashStyle: whole(PEN.lineStyle),
    dashCap: whole(PEN.dashedLineCap),
    dashOffset: float(PEN.dashedLineOffset),
    dashPattern: floats(PEN.dashedLine),
    alignment: whole(PEN.nonCenter),
    compound: floats(PEN.compoundLine),
    customStartCap: cap(PEN.customStartCap),
    customEndCap: cap(PEN.customEndCap)
  }
  // Lengths of dashes mean a dashed line, even where no style says so.
  const dashStyle = fields.dashStyle ?? (fields.dashPattern ? CUSTOM_DASH : undefined)
  // The brush follows the last optional field, so this has to wait until `fields` is complete.
  const brush = parseEmfPlusBrushObject(view, at, end, readTextureFile)
  // A brush of one plain colour is passed on as `color` alone, because isNominal takes any `brush`
  // to mean that the pen is not plain.
  return {
    kind: "plus-pen",
    unit: view.getUint32(off + 12, true),
    width: view.getFloat32(off + 16, true),
    color: brush?.color ?? BLACK,
    ...(brush && (brush.gradient || brush.texture || brush.hatch) && { brush }),
    ...withoutUndefined({ ...fields, dashStyle })
  }
}

type Defined<Fields> = { [Key in keyof Fields]?: Exclude<Fields[Key], undefined> }

/**
 * Only undefined is dropped; a cap or style of 0 is a value and stays.
 */
function withoutUndefined<Fields extends object>(fields: Fields): Defined<Fields> {
  return Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined)
  ) as Defined<Fields>
}
