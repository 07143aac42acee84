/*
 * Finds the labels of a chart by reading its drawn markup again. While `scanXml` walks the
 * elements, a stack hands matrix, anchor and font down from the outer to the inner ones, and the
 * texts gather in labels. Once the scan is over, each label is cut where its direction changes,
 * measured, and added to the caller's `lines` from left to right.
 */
import { scanXml, type XmlAttributes } from "../../../office-files/index.ts"
import { leftOf } from "../charts/texts/chartTexts.ts"
import { PX_PER_PT } from "../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import { bidiLevels } from "../layout/bidi/bidiLevels.ts"
import { cutAtLevels } from "../layout/bidi/cutAtLevels.ts"
import { orderVisually } from "../layout/bidi/orderVisually.ts"
import { measureRunTextWidth } from "../layout/faces/measureText.ts"
import { type Matrix, multiplyMatrices } from "../markup/matrix.ts"
import { turnAbout } from "../markup/turnAbout.ts"
import type { TextLine } from "./TextLine.ts"

/** What an element of the drawing hands down to those inside. */
interface Setting {
  /**
   * From the coordinates inside the element to the slide.
   */
  readonly matrix: Matrix
  readonly anchor: string
  /** In pixels. */
  readonly fontSize: number
  readonly family: string
  readonly isBold: boolean
}

interface Label {
  readonly setting: Setting
  readonly x: number
  readonly y: number
  text: string
}

/** Adds the texts of a drawn chart: only the drawing knows which labels found room. */
export function collectChartLines(
  chart: string,
  frame: Matrix,
  lines: TextLine[],
  context: RendererContext
): void {
  // `open` pushes a setting and `close` takes it off again, so this one stays at the bottom for
  // the outermost element to inherit from.
  const settings: Setting[] = [
    { matrix: frame, anchor: "start", fontSize: 16, family: "", isBold: false }
  ]
  const labels: Label[] = []
  scanXml(`<g>${chart}</g>`, {
    open(name, attributes) {
      const setting = attributes ? settingOf(attributes, settings.at(-1)!) : settings.at(-1)!
      settings.push(setting)
      const x = attributes?.["@_x"]
      const isText = name === "text" || name === "tspan"
      // A `tspan` without an x carries on the label before it: "a" and a `tspan` with "b" make one
      // label "ab". With an x of its own it starts another, and a label left blank by that is
      // dropped later.
      if (isText && x !== undefined) {
        labels.push({ setting, x: Number(x), y: Number(attributes?.["@_y"]), text: "" })
      }
    },
    addText(text) {
      const label = labels.at(-1)
      if (label) label.text += text
    },
    close: () => void settings.pop(),
    // No label without a text.
    addEmpty() {}
  })
  for (const label of labels) lines.push(...placeLabel(label, context))
}

function settingOf(attributes: XmlAttributes, outer: Setting): Setting {
  // Reads a turn in one written form, such as "rotate(-90, 20, 50)". Without a match the outer
  // matrix holds.
  const turn = /^rotate\(([-\d.]+), ([-\d.]+), ([-\d.]+)\)$/.exec(attributes["@_transform"] ?? "")
  const [angle = 0, x = 0, y = 0] = turn?.slice(1).map(Number) ?? []
  return {
    matrix: turn ? multiplyMatrices(outer.matrix, turnAbout(angle, x, y)) : outer.matrix,
    anchor: attributes["@_text-anchor"] ?? outer.anchor,
    fontSize: Number(attributes["@_font-size"] ?? outer.fontSize),
    family: /^'([^']+)'/.exec(attributes["@_font-family"] ?? "")?.[1] ?? outer.family,
    isBold: outer.isBold || attributes["@_font-weight"] === "bold"
  }
}

function placeLabel({ setting, x, y, text }: Label, context: RendererContext): readonly TextLine[] {
  if (text.trim() === "") return []
  const { fontSize, family, isBold, anchor, matrix } = setting
  const run = {
    bold: isBold,
    italic: false,
    underline: false,
    strikethrough: false,
    baseline: 0,
    fontFamily: family
  }
  const pieces = cutAtLevels(bidiLevels(text, false), 0, text.length).map(
    ({ level, start, end }) => {
      const piece = text.slice(start, end)
      // The measurer takes points, while the drawing and `TextLine` count in pixels.
      const size = fontSize / PX_PER_PT
      const width = measureRunTextWidth(context.textMeasurer, piece, run, size, context)
      return { level, text: piece, width }
    }
  )
  const width = pieces.reduce((sum, piece) => sum + piece.width, 0)
  // The anchor applies to the label as a whole, so the widths of all pieces must be known before
  // the first is placed.
  let pen = leftOf(x, width, anchor)
  // From here on the pieces go from left to right, which in mixed text is not the reading order.
  // Odd levels run from right to left.
  return orderVisually(pieces).map(({ level, text, width }) => {
    const left = pen
    pen += width
    return { text, isRightToLeft: level % 2 === 1, x: left, baseline: y, width, fontSize, matrix }
  })
}
