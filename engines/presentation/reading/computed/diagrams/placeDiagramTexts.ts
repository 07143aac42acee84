import type { SourceTransform } from "../../paint/SourceTransform.ts"
import type { ShapeStyle, SourceShape } from "../../shapes/ShapeNode.ts"
import type { TextParagraph } from "../../text/TextBody.ts"
import type { DiagramLine, DiagramText, DiagramTexts } from "./readDiagramTexts.ts"

/** Of a box, and the room between two of them, by its width. */
const HEIGHT = 0.6
const GAP = 0.1

const STYLE: ShapeStyle = {
  fillRef: { index: 1, color: { kind: "scheme", scheme: "accent1" } },
  fontRef: { font: "minor", color: { kind: "scheme", scheme: "lt1" } }
}

/** Boxes of one size, by the places of their centres. */
interface Boxes {
  readonly width: number
  readonly centers: readonly { readonly x: number; readonly y: number }[]
}

/** The texts of a diagram in equal boxes that fill the frame. */
export function placeDiagramTexts(
  { texts, isCycle, rightToLeft }: DiagramTexts,
  frame: SourceTransform
): readonly SourceShape[] {
  const place = isCycle && texts.length > 2 ? placeInCircle : placeInRows
  const { width, centers } = place(texts.length, frame)
  const height = width * HEIGHT
  const fontSize = chooseFontSize(texts, width, height)
  const across = (x: number) => (rightToLeft ? frame.width - x : x)
  return texts.map((text, index) => ({
    kind: "shape",
    transform: {
      offsetX: Math.round(frame.offsetX + across(centers[index]!.x) - width / 2),
      offsetY: Math.round(frame.offsetY + centers[index]!.y - height / 2),
      width: Math.round(width),
      height: Math.round(height)
    },
    geometry: { preset: "rect" },
    style: STYLE,
    textBody: {
      properties: { anchor: "middle" },
      paragraphs: text.map((line) => writeParagraph(line, fontSize))
    }
  }))
}

/** As many boxes in a row as make them largest. */
function placeInRows(count: number, frame: SourceTransform): Boxes {
  let best = { columns: 1, width: 0 }
  for (let columns = 1; columns <= count; columns++) {
    const rows = Math.ceil(count / columns)
    const width = Math.min(
      frame.width / (columns + (columns - 1) * GAP),
      frame.height / (rows * HEIGHT + (rows - 1) * GAP)
    )
    if (width > best.width) best = { columns, width }
  }
  const { columns, width } = best
  const rows = Math.ceil(count / columns)
  const centers = Array.from({ length: count }, (_, index) => {
    const row = Math.floor(index / columns)
    const inRow = Math.min(columns, count - row * columns)
    return {
      x: frame.width / 2 + ((index % columns) - (inRow - 1) / 2) * width * (1 + GAP),
      y: frame.height / 2 + (row - (rows - 1) / 2) * width * (HEIGHT + GAP)
    }
  })
  return { width, centers }
}

/** Clockwise from the top. */
function placeInCircle(count: number, frame: SourceTransform): Boxes {
  const step = (2 * Math.PI) / count
  /** A box's width by the circle's radius. */
  const share = Math.min(1, (2 * Math.sin(step / 2)) / (1 + GAP))
  const radius = Math.min(frame.width, frame.height) / (2 + share)
  const centers = Array.from({ length: count }, (_, index) => ({
    x: frame.width / 2 + radius * Math.sin(index * step),
    y: frame.height / 2 - radius * Math.cos(index * step)
  }))
  return { width: radius * share, centers }
}

const EMU_PER_POINT = 12700
const FONT_SIZES = [40, 36, 32, 28, 24, 20, 18, 16, 14, 12, 10, 8]
const SMALLEST_FONT_SIZE = 6
/** What margins leave of a box. */
const TEXT_SHARE = 0.85
/** Of an average letter and of a line, by the font size. */
const LETTER_WIDTH = 0.55
const LINE_HEIGHT = 1.2

/** The largest at which all texts fit: all boxes have the same. */
function chooseFontSize(texts: readonly DiagramText[], width: number, height: number): number {
  const roomWidth = (width * TEXT_SHARE) / EMU_PER_POINT
  const roomHeight = (height * TEXT_SHARE) / EMU_PER_POINT
  const fits = (fontSize: number) => {
    const lettersInLine = roomWidth / (fontSize * LETTER_WIDTH)
    const linesOf = ({ text }: DiagramLine) =>
      // No word is cut.
      text.split(/\s/).some((word) => word.length > lettersInLine)
        ? Infinity
        : Math.ceil(text.length / lettersInLine)
    return texts.every((text) => {
      const lines = text.reduce((sum, line) => sum + linesOf(line), 0)
      return lines * fontSize * LINE_HEIGHT <= roomHeight
    })
  }
  return FONT_SIZES.find(fits) ?? SMALLEST_FONT_SIZE
}

function writeParagraph(
  { text, isDetail, rightToLeft }: DiagramLine,
  fontSize: number
): TextParagraph {
  return {
    properties: {
      align: isDetail ? (rightToLeft ? "right" : "left") : "center",
      rightToLeft,
      bullet: isDetail ? { type: "char", char: "•" } : { type: "none" }
    },
    runs: [{ kind: "textRun", text, properties: { fontSize } }]
  }
}
