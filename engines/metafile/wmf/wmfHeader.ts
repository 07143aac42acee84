/**
 * Tells whether data is a WMF and where its records begin. A placeable header supplies bounds and
 * units per inch; without one, bounds of 800 by 600 and 96 units per inch stand in. The standard
 * header must follow in either case, or the result is null.
 */
const PLACEABLE_KEY = 0x9ac6cdd7
const PLACEABLE_SIZE = 22
const DEFAULT_UNITS_PER_INCH = 96

export interface WmfHeader {
  /** Bytes before the first record. */
  readonly headerSize: number
  /** In logical units. */
  readonly boundsLeft: number
  readonly boundsTop: number
  readonly boundsRight: number
  readonly boundsBottom: number
  readonly unitsPerInch: number
  readonly placeable: boolean
}

/** Null for data that is no WMF. */
export function parseWmfHeader(view: DataView): WmfHeader | null {
  // Also covers the fixed reads below, which end at byte 16.
  if (view.byteLength < PLACEABLE_SIZE) return null
  const placeable = view.getUint32(0, true) === PLACEABLE_KEY
  // Inside an EMF+ picture, two bytes more stand between the headers.
  const places = placeable ? [PLACEABLE_SIZE, PLACEABLE_SIZE + 2] : [0]
  const standard = places.find((place) => isStandardHeader(view, place))
  if (standard === undefined) return null
  const bound = (offset: number, otherwise: number) =>
    placeable ? view.getInt16(offset, true) : otherwise
  // The standard header gives its size in 16-bit words: 9 words after a 22-byte placeable header
  // put the first record at byte 40. Zero units per inch also falls back to the default.
  return {
    headerSize: standard + view.getUint16(standard + 2, true) * 2,
    boundsLeft: bound(6, 0),
    boundsTop: bound(8, 0),
    boundsRight: bound(10, 800),
    boundsBottom: bound(12, 600),
    unitsPerInch: (placeable && view.getUint16(14, true)) || DEFAULT_UNITS_PER_INCH,
    placeable
  }
}

function isStandardHeader(view: DataView, at: number): boolean {
  if (at + 18 > view.byteLength) return false
  const type = view.getUint16(at, true)
  return type === 1 || type === 2
}
