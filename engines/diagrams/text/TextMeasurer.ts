import { estimateWidth } from "./estimateWidth.ts"
import { TextStyle } from "./TextStyle.ts"

/** The width of a text in user units, at a font size and with a set of styles. */
export type TextMeasurer = (text: string, size: number, style: number) => number

export interface FontFamilies {
  readonly fontFamily: string
  readonly fontFamilyMono: string
}

const measuredSize = 100
/** Making one takes longer than drawing a small diagram. */
let shared: TextContext | null | undefined

/** Measures with the host's fonts, or estimates where the host draws no text. */
export function createTextMeasurer({ fontFamily, fontFamilyMono }: FontFamilies): TextMeasurer {
  shared ??=
    typeof OffscreenCanvas === "undefined" ? null : new OffscreenCanvas(1, 1).getContext("2d")
  const context = shared
  if (!context) return (text, size, style) => estimateWidth(text, style) * size
  // Only for this drawing: a font may still be on its way, and then all widths change.
  const widths = new Map<string, number>()
  let current = -1
  return (text, size, style) => {
    const shape = style & (TextStyle.bold | TextStyle.italic | TextStyle.mono)
    const key = `${shape}${text}`
    let width = widths.get(key)
    if (width === undefined) {
      // Setting a font costs more than measuring.
      if (shape !== current) {
        const family = shape & TextStyle.mono ? fontFamilyMono : fontFamily
        const weight = shape & TextStyle.bold ? 640 : 400
        context.font = `${shape & TextStyle.italic ? "italic " : ""}${weight} ${measuredSize}px ${family}`
        current = shape
      }
      width = context.measureText(text).width / measuredSize
      widths.set(key, width)
    }
    return width * size
  }
}
