/*
 * Turns both kinds of text record into one WmfTextCall, which playText decodes into characters and
 * hands to drawText. Advances stored in the record come first; without them, spacedDx works them
 * out from the player's extra spacing and justification. When neither applies, dx stays null and
 * the font's own advances count.
 */
import { scaleAlongX, scaleAlongY } from "../geometry/Matrix.ts"
import { applyFont } from "../pens/applyState.ts"
import { justificationShare } from "../pens/applyTextJustification.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { decodeAnsi } from "../text/decodeAnsi.ts"
import { textFont } from "../text/drawGdiTextCall.ts"
import { drawText, ETO, type LogicalRect } from "../text/drawText.ts"
import { collapseAnsiDx } from "../text/textRecords.ts"
import type { WmfPlayer } from "./WmfPlayer.ts"
import { wmfRecordTable } from "./wmfRecordFamily.ts"
import { META } from "./wmfRecordTypes.ts"

/** The records of a WMF that draw text. */
export const wmfTextRecords = wmfRecordTable({
  [META.textOut]: wmfTextOut,
  [META.extTextOut]: wmfExtTextOut
})

interface WmfTextCall {
  readonly x: number
  readonly y: number
  readonly bytes: Uint8Array
  readonly options: number
  readonly rect: LogicalRect | null
  /** One advance a byte. */
  readonly dx: readonly number[] | null
}

function wmfTextOut(p: WmfPlayer, dataOff: number, recEnd: number): void {
  if (dataOff + 2 > recEnd) return
  const { view } = p
  const length = view.getInt16(dataOff, true)
  // Text is padded to an even length, and the point follows it. Five bytes of text take one more
  // for padding, so y is at dataOff + 8 and x at dataOff + 10.
  const at = dataOff + 2 + length + (length % 2)
  if (length <= 0 || at + 4 > recEnd) return
  playText(p, {
    x: view.getInt16(at + 2, true),
    y: view.getInt16(at, true),
    bytes: bytesAt(view, dataOff + 2, length),
    options: 0,
    rect: null,
    dx: null
  })
}

function wmfExtTextOut(p: WmfPlayer, dataOff: number, recEnd: number): void {
  if (dataOff + 8 > recEnd) return
  const { view } = p
  const word = (at: number) => view.getInt16(at, true)
  // A negative length counts as zero, and the record still plays, because its rectangle can matter
  // without text.
  const length = Math.max(0, word(dataOff + 4))
  const options = view.getUint16(dataOff + 6, true)
  const hasRect = (options & (ETO.opaque | ETO.clipped)) !== 0
  // The rectangle is stored only when an option asks for it; the text then starts 16 bytes in
  // instead of 8.
  const text = dataOff + 8 + (hasRect ? 8 : 0)
  // Text that doesn't fit drops the record, while advances that don't fit only leave `dx` null.
  if (text + length > recEnd) return
  const advances = text + length + (length % 2)
  const rect = dataOff + 8
  playText(p, {
    x: word(dataOff + 2),
    y: word(dataOff),
    bytes: bytesAt(view, text, length),
    options,
    rect: hasRect
      ? {
          left: word(rect),
          top: word(rect + 2),
          right: word(rect + 4),
          bottom: word(rect + 6)
        }
      : null,
    dx:
      length > 0 && advances + length * 2 <= recEnd
        ? Array.from({ length }, (_, index) => word(advances + index * 2))
        : null
  })
}

/**
 * Looks into the same buffer without copying. The view may begin inside a larger buffer, so its
 * byteOffset has to be added.
 */
function bytesAt(view: DataView, at: number, length: number): Uint8Array {
  return new Uint8Array(view.buffer, view.byteOffset + at, length)
}

function playText(p: WmfPlayer, { bytes, dx, ...call }: WmfTextCall): void {
  const { state } = p.rCtx
  const { characters, lengths } = decodeAnsi(bytes, state.fontDetails?.charSet ?? 0)
  // The record has an advance for each byte, but a character may take several, so `lengths` is
  // needed to join them.
  drawText(p.rCtx, {
    ...call,
    characters,
    dx: collapseAnsiDx(dx, lengths, false) ?? spacedDx(p, characters),
    dy: null
  })
}

/** Advances with extra space after each character and in the blanks; null where the font's own will do. */
function spacedDx(
  { rCtx, charExtra, justifyExtra, justifyCount }: WmfPlayer,
  characters: readonly string[]
): number[] | null {
  // Justification needs both an amount and a number of blanks to share it among.
  if (charExtra === 0 && (justifyExtra === 0 || justifyCount === 0)) return null
  const m = gdiDeviceMatrix(rCtx)
  const kx = scaleAlongX(m) || 1
  const widthOf = characterWidths(rCtx, kx, scaleAlongY(m))
  // Rounded in surface pixels and scaled back at the end: an extra of 3 at kx 0.5 becomes 2
  // pixels, so a character 10 pixels wide advances 12 / 0.5 = 24 logical units.
  const extra = Math.round(charExtra * kx)
  const justify = justifyCount > 0 ? Math.round(justifyExtra * kx) : 0
  let spaces = 0
  return characters.map((character) => {
    const width = widthOf(character) + extra
    const isSpread = character === " " && justifyCount > 0
    // `spaces` grows only at blanks, so each blank gets the share for its own position.
    return (width + (isSpread ? justificationShare(spaces++, justify, justifyCount) : 0)) / kx
  })
}

/** The widths of characters in surface pixels: from the caller's font files, where text is drawn with them. */
function characterWidths(
  rCtx: ReplayContext,
  kx: number,
  ky: number
): (character: string) => number {
  const { ctx, state } = rCtx
  const place = { reference: { x: 0, y: 0 }, cos: 1, sin: 0, kx, ky }
  const font = ctx.keepsText ? null : textFont(rCtx, place)
  if (font) return (character) => font.advance(font.glyphIndex(character.codePointAt(0)!))
  // measureText uses the font set on the context, so this must come first, and the font must not
  // change while the returned function is in use.
  applyFont(ctx, state, ky)
  return (character) => ctx.measureText(character).width
}
