/** How wide a digit is, in parts of the font's size. */
const WIDTHS: Readonly<Record<string, number>> = {
  calibri: 0.507,
  aptos: 0.561,
  "aptos narrow": 0.489,
  arial: 0.556,
  helvetica: 0.556,
  "liberation sans": 0.556,
  "arial narrow": 0.456,
  cambria: 0.554,
  candara: 0.551,
  carlito: 0.507,
  consolas: 0.55,
  "courier new": 0.6,
  "dejavu sans": 0.636,
  "century gothic": 0.554,
  garamond: 0.469,
  georgia: 0.614,
  "segoe ui": 0.539,
  tahoma: 0.546,
  "times new roman": 0.5,
  "trebuchet ms": 0.524,
  verdana: 0.636
}
const OTHER_FONTS = 0.55

/**
 * In pixels, for a font's size in points. Widths of columns are written in digits. It is no measured one: a page and a
 * worker, which have different fonts, must come to the same widths.
 */
export function digitWidthOf(fontName: string, fontSize: number): number {
  const width = WIDTHS[fontName.toLowerCase()] ?? OTHER_FONTS
  return Math.max(1, Math.round((width * fontSize * 96) / 72))
}
