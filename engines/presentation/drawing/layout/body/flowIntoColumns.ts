import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererParagraph } from "../../model/RendererText.ts"
import { getLineHeightPx } from "../lines/lineMetrics.ts"
import type { LaidOutLine } from "./TextLayout.ts"

export interface TextColumns {
  readonly count: number
  /** In pixels, of what the text may fill. */
  readonly height: number
}

export const ONE_COLUMN: TextColumns = { count: 1, height: 0 }

type FlowingLine = Pick<
  LaidOutLine,
  "paragraph" | "baseline" | "dy" | "ascent" | "descent" | "column"
>

/** Lines that stand below each other begin a new column where one is full. The last one takes all the rest. */
export function flowIntoColumns<Line extends FlowingLine>(
  lines: readonly Line[],
  columns: TextColumns,
  lnSpcReduction: number
): { readonly lines: readonly Line[]; readonly totalTextHeight: number } {
  let column = 0
  let linesInColumn = 0
  let shift = 0
  let previous = 0
  let totalTextHeight = 0
  const moved = lines.map((line) => {
    let baseline = line.baseline - shift
    let { dy } = line
    const isFull = baseline + line.descent > columns.height
    if (linesInColumn > 0 && column < columns.count - 1 && isFull) {
      column++
      linesInColumn = 0
      baseline = line.ascent * firstLineAscentFactor(line, lnSpcReduction)
      shift = line.baseline - baseline
      dy = (baseline - previous).toFixed(2)
    }
    linesInColumn++
    previous = baseline
    totalTextHeight = Math.max(totalTextHeight, baseline + line.descent)
    return { ...line, baseline, dy, column }
  })
  return { lines: moved, totalTextHeight }
}

/** Of a first line's ascent, what its line spacing leaves. */
export function firstLineAscentFactor(
  {
    paragraph,
    ascent,
    descent
  }: { readonly paragraph: RendererParagraph; readonly ascent: number; readonly descent: number },
  lnSpcReduction: number
): number {
  const natural = ascent + descent
  if (!(natural > 0)) return 1
  // PowerPoint leaves exact spacing as it is.
  const reduction = paragraph.properties.lineSpacing?.type === "pts" ? 0 : lnSpcReduction
  return getLineHeightPx(paragraph, natural / PX_PER_PT, reduction) / natural
}
