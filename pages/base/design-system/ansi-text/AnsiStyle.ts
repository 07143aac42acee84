/** The style in which a text goes on, as the numbers of its codes. */
export interface AnsiStyle {
  readonly fg: string
  readonly bg: string
  readonly decorations: readonly number[]
}

export const plainStyle: AnsiStyle = { fg: "", bg: "", decorations: [] }

// oxlint-disable-next-line no-control-regex -- style sequences begin with the escape character
export const STYLE_SEQUENCE = /\u001B\[([\d;]*)m/g

/** The style after a text that began in `style`. */
export function findStyleAfter(style: AnsiStyle, source: string): AnsiStyle {
  let { fg, bg } = style
  const decorations = new Set(style.decorations)
  for (const [, parameters = ""] of source.matchAll(STYLE_SEQUENCE)) {
    const codes = parameters.split(";")
    for (let place = 0; place < codes.length; place++) {
      const code = Number(codes[place])
      if (code === 0) {
        fg = ""
        bg = ""
        decorations.clear()
      } else if (code === 38 || code === 48) {
        // Of a palette one more number, of a free colour three.
        const end = place + (codes[place + 1] === "2" ? 5 : 3)
        const colour = codes.slice(place, end).join(";")
        if (code === 38) fg = colour
        else bg = colour
        place = end - 1
      } else if (code < 10) decorations.add(code)
      else if (code === 22) [1, 2].forEach((decoration) => decorations.delete(decoration))
      else if (code > 20 && code < 30) decorations.delete(code - 20)
      else if (code === 39) fg = ""
      else if (code === 49) bg = ""
      else if ((code >= 30 && code < 38) || (code >= 90 && code < 98)) fg = String(code)
      else if ((code >= 40 && code < 48) || (code >= 100 && code < 108)) bg = String(code)
    }
  }
  return { fg, bg, decorations: [...decorations] }
}

/** The sequence that sets a style, whichever was there. */
export function writeStyle({ fg, bg, decorations }: AnsiStyle): string {
  return `\u001B[${[0, ...decorations, fg, bg].filter((code) => code !== "").join(";")}m`
}
