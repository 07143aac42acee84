import { decodeMonoBits } from "../codecs/decodeMonoBits.ts"
import { bitmapPattern } from "../pens/parsePatternBrush.ts"
import type { BrushPattern } from "../replay/GdiObject.ts"
import { resolveColorRef2 } from "./colors.ts"
import type { WmfPlayer } from "./WmfPlayer.ts"

const DIB_PAL_COLORS = 1
const BI_BITFIELDS = 3
const MONO_TABLE_END = 48

/** A packed bitmap in two parts: its header with the colour table, and its pixels. */
export interface Dib {
  readonly bmi: Uint8Array
  readonly bits: Uint8Array
}

/** Bytes of a bitmap's header with its colour table and masks. */
export function dibHeaderAndTableSize(view: DataView, bmi: number): number {
  const headerSize = view.getUint32(bmi, true)
  const bitCount = view.getUint16(bmi + 14, true)
  const used = view.getUint32(bmi + 32, true)
  const colors = used || (bitCount <= 8 ? 1 << bitCount : 0)
  const masks = headerSize === 40 && view.getUint32(bmi + 16, true) === BI_BITFIELDS ? 12 : 0
  return headerSize + 4 * colors + masks
}

/** A copy of a bitmap whose colour table holds palette indexes, with their colours in their place. */
export function palColorsToRgb(
  { palette }: WmfPlayer,
  view: DataView,
  bmi: number,
  end: number
): DataView | null {
  if (bmi + 40 > end) return null
  const headerSize = view.getUint32(bmi, true)
  const bitCount = view.getUint16(bmi + 14, true)
  if (headerSize < 40 || bitCount > 8) return null
  const colors = view.getUint32(bmi + 32, true) || 1 << bitCount
  const table = bmi + headerSize
  if (table + colors * 2 > end) return null
  const bytes = new Uint8Array(view.buffer, view.byteOffset, end)
  const copy = new Uint8Array(end - bmi + colors * 2)
  copy.set(bytes.subarray(bmi, table))
  for (let i = 0; i < colors; i++) {
    const rgb = resolveColorRef2(0x01000000 | view.getUint16(table + i * 2, true), palette)
    copy.set([rgb & 255, (rgb >> 8) & 255, rgb >> 16, 0], headerSize + i * 4)
  }
  copy.set(bytes.subarray(table + colors * 2), headerSize + colors * 4)
  return new DataView(copy.buffer)
}

/** The bitmap between two places of the file, or null for one that cannot be read. */
export function readDib(p: WmfPlayer, off: number, end: number, usage: number): Dib | null {
  if (off + 40 > end || p.view.getUint32(off, true) < 40) return null
  const converted = usage === DIB_PAL_COLORS ? palColorsToRgb(p, p.view, off, end) : null
  if (usage === DIB_PAL_COLORS && !converted) return null
  const view = converted ?? p.view
  const start = converted ? 0 : off
  const bytes = new Uint8Array(
    view.buffer,
    view.byteOffset + start,
    (converted ? converted.byteLength : end) - start
  )
  const size = dibHeaderAndTableSize(view, start)
  return size <= bytes.length ? { bmi: bytes.subarray(0, size), bits: bytes.subarray(size) } : null
}

/** A bitmap of one bit a pixel has the colours of the device: text for 0, background for 1. */
export function monoAsDeviceColors(p: WmfPlayer, dib: Dib): Dib {
  const view = new DataView(dib.bmi.buffer, dib.bmi.byteOffset, dib.bmi.byteLength)
  if (dib.bmi.length < MONO_TABLE_END || view.getUint16(14, true) !== 1) return dib
  const bmi = dib.bmi.slice()
  for (const [index, ref] of [p.textColor, p.bkColor].entries()) {
    const rgb = resolveColorRef2(ref, p.palette)
    bmi.set([rgb & 255, (rgb >> 8) & 255, rgb >> 16, 0], 40 + index * 4)
  }
  return { ...dib, bmi }
}

/** A bitmap as the pattern of a brush, or null. */
export function dibPattern(
  p: WmfPlayer,
  bmi: number,
  end: number,
  usage: number,
  monoAsText: boolean
): BrushPattern | null {
  const dib = readDib(p, bmi, end, usage)
  if (!dib) return null
  const joined = new Uint8Array(dib.bmi.length + dib.bits.length)
  joined.set(dib.bmi)
  joined.set(dib.bits, dib.bmi.length)
  const view = new DataView(joined.buffer)
  const mono = monoAsText ? decodeMonoBits(view, 0, dib.bmi.length) : null
  if (mono) return { kind: "mono", ...mono }
  return bitmapPattern(view, 0, dib.bmi.length, dib.bits.length, p.rCtx.budget)
}
