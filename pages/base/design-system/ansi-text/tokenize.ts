import Anser from "anser"
import { STYLE_SEQUENCE, writeStyle } from "./AnsiStyle.ts"
import { GrowingAnsiText, type AnsiPage } from "./GrowingAnsiText.ts"

/** A run of text in one style. */
export interface AnsiToken {
  readonly content: string
  /** The name of a colour, such as "ansi-red". */
  readonly fg?: string | undefined
  readonly bg?: string | undefined
  /** As three numbers, for a colour that is more than a name. */
  readonly fgRgb?: string | undefined
  readonly bgRgb?: string | undefined
  readonly decorations: readonly string[]
}

/** The styled runs of a whole text. */
export function tokenize(input: string): readonly AnsiToken[] {
  return mergeAdjacent(new GrowingAnsiText().read(input).flatMap(tokenizePage))
}

export function tokenizePage({ style, source }: AnsiPage): readonly AnsiToken[] {
  const runs = Anser.ansiToJson(writeStyle(style) + source, {
    json: true,
    use_classes: true,
    remove_empty: true
  })
  return mergeAdjacent(
    runs.map(({ content, fg, bg, fg_truecolor, bg_truecolor, decorations }) => ({
      content,
      fg: fg ?? undefined,
      bg: bg ?? undefined,
      fgRgb: readRgb(fg, fg_truecolor),
      bgRgb: readRgb(bg, bg_truecolor),
      // The parser counts each time that one is set.
      decorations: [...new Set(decorations)]
    }))
  )
}

export const readPageText = ({ source }: AnsiPage): string => source.replaceAll(STYLE_SEQUENCE, "")

function mergeAdjacent(tokens: readonly AnsiToken[]): AnsiToken[] {
  const merged: AnsiToken[] = []
  for (const token of tokens) {
    const last = merged.at(-1)
    if (last && hasSameStyle(last, token)) {
      merged[merged.length - 1] = { ...last, content: last.content + token.content }
    } else merged.push(token)
  }
  return merged
}

function hasSameStyle(a: AnsiToken, b: AnsiToken): boolean {
  return (
    a.fg === b.fg &&
    a.bg === b.bg &&
    a.fgRgb === b.fgRgb &&
    a.bgRgb === b.bgRgb &&
    a.decorations.length === b.decorations.length &&
    a.decorations.every((decoration, index) => decoration === b.decorations[index])
  )
}

const PALETTE_LEVELS = [0, 95, 135, 175, 215, 255]

/** The 256 colours have 16 with names, a cube with sides of 6, and 24 greys. */
function readRgb(name: string | null, trueColor: string): string | undefined {
  if (name === "ansi-truecolor") return trueColor.replaceAll(",", "")
  const index = Number(/^ansi-palette-(\d+)$/.exec(name ?? "")?.[1])
  if (Number.isNaN(index)) return undefined
  if (index >= 232)
    return Array(3)
      .fill(8 + 10 * (index - 232))
      .join(" ")
  const place = index - 16
  const steps = [Math.floor(place / 36), Math.floor(place / 6) % 6, place % 6]
  return steps.map((step) => PALETTE_LEVELS[step]).join(" ")
}
