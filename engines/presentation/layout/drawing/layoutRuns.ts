/*
 * Turns laid-out lines into pixel boxes, one for each segment that is not a tab. `layoutRuns`
 * walks a line with a pen counted from where the line begins, measures each segment, and hands
 * left edge, width and baseline to `runBox`, which derives height and padding from the font size.
 * Spacing and direction follow the same rules as in `renderLine`, or the boxes would drift from
 * the drawn letters.
 */
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererRunProperties } from "../../renderer/RendererText.ts"
import { emuToPixels } from "../../svg/emuToPixels.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import { SCRIPT_SCALE } from "../faces/capsParts.ts"
import { countCharacters } from "../faces/measureText.ts"
import { countSpaces } from "../lines/countSpaces.ts"
import { measureLineWidth } from "../lines/measureLineWidth.ts"
import type { Segment } from "../lines/segments.ts"

/** What letters reach beyond their box, as a share of their size. */
const GLYPH_OVERHANG = 0.25

/** In pixels. */
export interface RunBox {
  readonly x: number
  /** Of its top. */
  readonly y: number
  readonly width: number
  readonly height: number
  /** Beyond the box, for what letters reach. */
  readonly padding: number
}

export interface PlacedRun {
  readonly line: LaidOutLine
  readonly segment: Segment
  readonly box: RunBox
}

type RunLayout = Pick<AnchoredTextLayout, "defaultFontSize" | "fontScale">

/** Where each piece of the lines stands. */
export function layoutRuns(
  layout: RunLayout,
  context: RendererContext,
  lines: readonly LaidOutLine[]
): readonly PlacedRun[] {
  return lines.flatMap((line) => {
    const { segments, paragraph, bounds, lineStartX, baseline, wordSpacing, letterSpacing } = line
    const lastTab = segments.findLastIndex(({ tab }) => tab)
    const runs: PlacedRun[] = []
    let x = 0
    for (const [index, segment] of segments.entries()) {
      if (segment.tab) {
        // A tab's end is counted from the line's beginning, so the pen jumps there instead of
        // adding a width.
        x = segment.tab.end
        continue
      }
      const { text, properties } = segment
      const { defaultFontSize, fontScale } = layout
      let width = measureLineWidth([segment], defaultFontSize, fontScale, context)
      // Justification widens only what follows the last tab. Without a tab the index is -1, so the
      // whole line gets it.
      if (index > lastTab) {
        width += wordSpacing * countSpaces(text) + letterSpacing * countCharacters(text)
      }
      const fontSizePx = (properties.fontSize ?? defaultFontSize) * fontScale * PX_PER_PT
      // From right to left the pen counts from the right edge: a line at 10 that is 200 wide puts
      // a run of 50 at pen 30 to 130.
      const left = paragraph.properties.rightToLeft
        ? lineStartX + bounds.width - x - width
        : lineStartX + x
      runs.push({ line, segment, box: runBox(left, width, baseline, fontSizePx, properties) })
      x += width
    }
    return runs
  })
}

export function runBox(
  x: number,
  width: number,
  lineBaseline: number,
  fontSizePx: number,
  { baseline, outline }: Pick<RendererRunProperties, "baseline" | "outline">
): RunBox {
  // The shift is a percentage of the full size, not of the smaller drawn one: 30 at 20 pixels
  // lifts by 6.
  const ownBaseline = lineBaseline - (fontSizePx * baseline) / 100
  const drawnSize = baseline === 0 ? fontSizePx : fontSizePx * SCRIPT_SCALE
  // Half of a stroke lies outside the letter's edge.
  const stroke = outline?.fill ? emuToPixels(outline.width) / 2 : 0
  return {
    x,
    y: ownBaseline - 0.9 * drawnSize,
    width,
    height: 1.2 * drawnSize,
    padding: drawnSize * GLYPH_OVERHANG + stroke
  }
}
