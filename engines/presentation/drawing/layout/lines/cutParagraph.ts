import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { TextMeasurer } from "../../fonts/TextMeasurer.ts"
import type { RendererParagraph } from "../../model/RendererText.ts"
import { type MeasuredFragment, measureFragment } from "../faces/measureText.ts"
import { type FontSlot, fontSlot } from "../faces/splitByScript.ts"
import { findBreaks, isBlank } from "./findBreaks.ts"
import type { Token } from "./segments.ts"
import { withNationalDigits } from "./withNationalDigits.ts"

/** A word, the blanks behind it, a tab or a line break. */
export interface Piece extends Token {
  readonly kind: "text" | "blank" | "tab" | "break"
  /** Whether a line may begin with it. */
  readonly canStartLine: boolean
  /** Whether the deck's own fonts have the same width. */
  readonly isExact: boolean
}

/** Cuts a paragraph where its lines may end. Words may go on from run to run. */
export function cutParagraph(
  { runs }: RendererParagraph,
  defaultFontSize: number,
  textMeasurer: TextMeasurer,
  context: RendererContext
): readonly Piece[] {
  const texts = runs.map(withNationalDigits)
  const breaks = findBreaks(texts.join(""))
  const pieces: Piece[] = []
  let runStart = 0
  for (const [runIndex, { properties }] of runs.entries()) {
    const text = texts[runIndex]!
    const fontSize = properties.fontSize ?? defaultFontSize
    const measure = rememberBlanks((fragment) =>
      measureFragment(textMeasurer, fragment, properties, fontSize, context)
    )
    let start = 0
    while (start < text.length) {
      const kind = kindOf(text[start]!)
      const end = endOfPiece(text, start, kind, breaks, runStart)
      const fragment = text.slice(start, end)
      pieces.push({
        kind,
        text: fragment,
        properties,
        runIndex,
        sourceStart: start,
        ...(kind === "break" ? NOTHING : measure(fragment, text[start - 1])),
        canStartLine: breaks[runStart + start] === 1
      })
      start = end
    }
    runStart += text.length
  }
  return pieces
}

function kindOf(char: string): Piece["kind"] {
  if (char === "\t") return "tab"
  if (char === "\n" || char === "\v") return "break"
  return isBlank(char) ? "blank" : "text"
}

function endOfPiece(
  text: string,
  start: number,
  kind: Piece["kind"],
  breaks: Uint8Array,
  runStart: number
): number {
  let end = start + 1
  if (kind === "tab" || kind === "break") return end
  while (end < text.length && breaks[runStart + end] === 0 && kindOf(text[end]!) === kind) end++
  return end
}

const NOTHING: MeasuredFragment = { width: 0, isExact: true }

type Measure = (fragment: string) => MeasuredFragment

/** Every second piece is a single blank. It has the font of the letter before it. */
function rememberBlanks(measure: Measure): (fragment: string, before?: string) => MeasuredFragment {
  const blanks: { [Slot in FontSlot]?: MeasuredFragment } = {}
  return (fragment, before = "") => {
    if (fragment !== " ") return measure(fragment)
    const slot = before === "" ? "latin" : fontSlot(before)
    const letter = slot === "latin" ? "" : before
    return (blanks[slot] ??= {
      ...measure(" "),
      width: measure(`${letter} `).width - measure(letter).width
    })
  }
}
