interface FontStyle {
  readonly fontWeight: string
  readonly fontSize: string
  readonly fontFamily: string
}

/** Of the small texts around an answer. */
export const DEFAULT_FONT_STYLE: FontStyle = {
  fontWeight: "400",
  fontSize: "13px",
  fontFamily: "Commissioner, sans-serif"
}

let context: CanvasRenderingContext2D | null | undefined

/** In pixels, without laying anything out. 0 where nothing can be drawn. */
export function getTextWidth(text: string, styles: Partial<FontStyle> = {}): number {
  context ??= document.createElement("canvas").getContext("2d")
  if (!context) return 0
  const { fontWeight, fontSize, fontFamily } = { ...DEFAULT_FONT_STYLE, ...styles }
  context.font = `${fontWeight} ${fontSize} ${fontFamily}`
  return context.measureText(text).width
}

/**
 * The words of a text that is too long for a line, with room for what follows them: the word that the
 * end of the line would cut is left out, and the one before it. Call it only for what does not fit.
 */
export function truncateText({
  maxWidth,
  stylesProp,
  text
}: {
  readonly maxWidth: number
  readonly stylesProp?: Partial<FontStyle> | undefined
  readonly text: string
}): string {
  let low = 0
  let high = text.length
  while (low < high) {
    const middle = Math.floor((low + high) / 2)
    if (getTextWidth(text.slice(0, middle), stylesProp) <= maxWidth) low = middle + 1
    else high = middle
  }
  return text.slice(0, low).split(" ").slice(0, -2).join(" ")
}
