/*
 * Reads the EMF records that draw text and hands each text to drawText as one call. The ordinary
 * and the poly records share playEmrText, which reads a text object of 40 bytes, checks that its
 * characters lie within the record and charges them to the budget; the small record has a layout
 * of its own. Advances are stored by byte or unit, so they are summed by the lengths that decoding
 * gives. Offsets stored in a text object count from the start of the record, not of its data.
 */
import { EMR } from "../replay/emfRecordTypes.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { charactersOfGlyphs } from "./charactersOfGlyphs.ts"
import { decodeAnsi, type EncodedText } from "./decodeAnsi.ts"
import { drawText, ETO, type LogicalRect, type TextCall } from "./drawText.ts"

/** No run is longer, and a call takes no more arguments. */
const MOST_CHARACTERS = 50_000
/** What reading a letter costs, in pixels: a record may name the same letters thousands of times. */
const LETTER_COST = 40

/** The records that draw text. */
export function handleEmfGdiDrawTextRecord(
  rCtx: ReplayContext,
  recType: number,
  offset: number,
  dataOff: number,
  recSize: number
): boolean {
  switch (recType) {
    case EMR.extTextOutW:
      handleExtTextOutW(rCtx, offset, dataOff, recSize)
      return true
    case EMR.extTextOutA:
      playEmrText(rCtx, offset, dataOff + 28, recSize, false)
      return true
    case EMR.polyTextOutA:
    case EMR.polyTextOutW:
      handlePolyTextOut(rCtx, offset, dataOff, recSize, recType === EMR.polyTextOutW)
      return true
    case EMR.smallTextOut:
      return handleSmallTextOut(rCtx, offset, dataOff, recSize)
    default:
      return false
  }
}

export function handleExtTextOutW(
  rCtx: ReplayContext,
  offset: number,
  dataOff: number,
  recSize: number
): void {
  playEmrText(rCtx, offset, dataOff + 28, recSize, true)
}

/** A text object: where it stands, how many characters, where they and their advances are. */
function playEmrText(
  rCtx: ReplayContext,
  offset: number,
  at: number,
  recSize: number,
  wide: boolean
): void {
  const { view, state, budget } = rCtx
  const end = Math.min(view.byteLength, offset + recSize)
  if (at + 40 > end) return
  const count = view.getUint32(at + 8, true)
  const start = offset + view.getUint32(at + 12, true)
  const options = view.getUint32(at + 16, true)
  // The bounds are tested first, so a false count costs no budget. A run of 100 characters takes
  // 4000 pixels from it, and is skipped when the budget refuses.
  if (start + count * (wide ? 2 : 1) > end || !budget.takePixels(count * LETTER_COST)) return
  const dx = readDxArray(view, offset, at + 36, count, end, options)
  const text = wide
    ? readWide(view, start, count)
    : decodeAnsi(
        new Uint8Array(view.buffer, view.byteOffset + start, count),
        state.fontDetails?.charSet ?? 0
      )
  const hasPairs = (options & ETO.pdy) !== 0
  const advances = collapseAnsiDx(dx, text.lengths, hasPairs)
  drawText(rCtx, {
    x: view.getInt32(at, true),
    y: view.getInt32(at + 4, true),
    ...shownText(rCtx, text.characters, options),
    options,
    rect: options & ETO.noRect ? null : readRect(view, at + 20),
    dx: hasPairs ? everySecond(advances, 0) : advances,
    dy: hasPairs ? everySecond(advances, 1) : null
  })
}

/** UTF-16, in which a character outside the common plane takes two units. */
export function readWide(view: DataView, start: number, count: number): EncodedText {
  const units = Array.from({ length: count }, (_, index) => view.getUint16(start + index * 2, true))
  // The units are joined before they are split again, so that a surrogate pair becomes one
  // character of length 2, which then takes the sum of two advances.
  const characters = Array.from(String.fromCharCode(...units.slice(0, MOST_CHARACTERS)))
  return { characters, lengths: characters.map((character) => character.length) }
}

/** The codes of a record are characters or, as its options say, glyphs. */
function shownText(
  { state }: ReplayContext,
  codes: readonly string[],
  options: number
): Pick<TextCall, "characters" | "glyphs"> {
  if (!(options & ETO.glyphIndex)) return { characters: codes }
  // The codes were decoded as text before, so the first unit of each is the glyph's index. The
  // characters go along with the glyphs in the same call.
  const glyphs = codes.map((code) => code.charCodeAt(0))
  return { characters: charactersOfGlyphs(state.fontFamily, glyphs), glyphs }
}

function readRect(view: DataView, at: number): LogicalRect {
  return {
    left: view.getInt32(at, true),
    top: view.getInt32(at + 4, true),
    right: view.getInt32(at + 8, true),
    bottom: view.getInt32(at + 12, true)
  }
}

/** The advances whose offset stands at `field`; null when there are none or they pass the end. */
function readDxArray(
  view: DataView,
  offset: number,
  field: number,
  nChars: number,
  viewEnd: number,
  options: number
): number[] | null {
  const offDx = view.getUint32(field, true)
  // With pairs, each code has an advance across and one down: 3 codes then need 6 values, or 24
  // bytes.
  const count = options & ETO.pdy ? nChars * 2 : nChars
  const start = offset + offDx
  if (offDx === 0 || start + count * 4 > viewEnd) return null
  return Array.from({ length: count }, (_, index) => view.getInt32(start + index * 4, true))
}

/** Advances stand by byte or unit, and a character may have taken several. */
export function collapseAnsiDx(
  dx: readonly number[] | null,
  byteLengths: readonly number[],
  pdy: boolean
): number[] | null {
  if (!dx) return null
  const width = pdy ? 2 : 1
  const collapsed: number[] = []
  let byte = 0
  for (const length of byteLengths) {
    for (let part = 0; part < width; part++) {
      let sum = 0
      // Lengths [1, 2] with advances [5, 3, 4] give [5, 7]. With pairs, across and down are summed
      // apart and stay interleaved; a value that is not there counts as 0.
      for (let i = 0; i < length; i++) sum += dx[(byte + i) * width + part] ?? 0
      collapsed.push(sum)
    }
    byte += length
  }
  return collapsed
}

function everySecond(values: readonly number[] | null, from: 0 | 1): number[] | null {
  // Splits the interleaved pairs: [5, 0, 7, 1] gives [5, 7] from 0 and [0, 1] from 1.
  return values?.filter((_, index) => index % 2 === from) ?? null
}

/** Several text objects in one record. */
function handlePolyTextOut(
  rCtx: ReplayContext,
  offset: number,
  dataOff: number,
  recSize: number,
  wide: boolean
): void {
  if (recSize < 40) return
  const count = rCtx.view.getUint32(dataOff + 28, true)
  for (let i = 0; i < count; i++) {
    const at = dataOff + 32 + i * 40
    // The objects stand 40 bytes apart, one after the other. A count that is too high ends at the
    // first object past the record's end, and what was drawn before it stays.
    if (at + 40 > offset + recSize) return
    playEmrText(rCtx, offset, at, recSize, wide)
  }
}

function handleSmallTextOut(
  rCtx: ReplayContext,
  offset: number,
  dataOff: number,
  recSize: number
): true {
  const { view } = rCtx
  const end = Math.min(view.byteLength, offset + recSize)
  // Here and below, a record that cannot be read is still taken, so that no other family is asked.
  if (recSize < 36) return true
  const count = view.getUint32(dataOff + 8, true)
  const options = view.getUint32(dataOff + 12, true)
  const hasRect = (options & ETO.noRect) === 0
  const size = options & ETO.smallChars ? 1 : 2
  // The rectangle, when there is one, stands before the characters, which then start at 44 and not
  // at 28.
  const start = dataOff + 28 + (hasRect ? 16 : 0)
  if (start > end || count > Math.floor((end - start) / size)) return true
  const characters =
    size === 2
      ? readWide(view, start, count).characters
      : Array.from({ length: count }, (_, i) => String.fromCharCode(view.getUint8(start + i)))
  drawText(rCtx, {
    x: view.getInt32(dataOff, true),
    y: view.getInt32(dataOff + 4, true),
    ...shownText(rCtx, characters, options),
    options,
    rect: hasRect ? readRect(view, dataOff + 28) : null,
    dx: null,
    dy: null
  })
  return true
}
