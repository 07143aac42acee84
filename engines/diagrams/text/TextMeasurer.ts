import { estimateWidth } from "./estimateWidth.ts"
import { TextStyle } from "./TextStyle.ts"

/** The width of a text in user units, at a font size and with a set of styles. */
export type TextMeasurer = (text: string, size: number, style: number) => number

export interface FontFamilies {
  readonly fontFamily: string
  readonly fontFamilyMono: string
}

const measuredSize = 100
const maximumKept = 4096

/** Measures with the host's fonts, or estimates where the host draws no text. */
export function createTextMeasurer({ fontFamily, fontFamilyMono }: FontFamilies): TextMeasurer {
  const canvas =
    typeof OffscreenCanvas === "undefined" ? null : new OffscreenCanvas(1, 1).getContext("2d")
  if (!canvas) return (text, size, style) => estimateWidth(text, style) * size
  // Setting a font costs more than measuring, so each style has widths of its own.
  const widths = new Map<number, Map<string, number>>()
  return (text, size, style) => {
    const shape = style & (TextStyle.bold | TextStyle.italic | TextStyle.mono)
    let known = widths.get(shape)
    if (!known) widths.set(shape, (known = new Map()))
    let width = known.get(text)
    if (width === undefined) {
      const family = shape & TextStyle.mono ? fontFamilyMono : fontFamily
      const weight = shape & TextStyle.bold ? 640 : 400
      canvas.font = `${shape & TextStyle.italic ? "italic " : ""}${weight} ${measuredSize}px ${family}`
      width = canvas.measureText(text).width / measuredSize
      if (known.size >= maximumKept) known.clear()
      known.set(text, width)
    }
    return width * size
  }
}
