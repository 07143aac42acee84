/*
 * Turns a diagram on a grid into the shape XML of a slide. Each box's cell gives its frame, the
 * frames of two boxes give the arrow between them, and the arrow's frame gives the place of its
 * label. Everything is then written by `shapeXml` in one list, whose order settles both the ids
 * and what lies on top.
 */
import { diagramName } from "#shared/records/presentations/diagramNames.ts"

/** Boxes in columns and rows, and arrows between neighbours. */
export interface Diagram {
  readonly id: string
  readonly boxes: Readonly<Record<string, { readonly text: string; readonly at: Cell }>>
  /**
   * `from` and `to` are keys of `boxes`. `to` has to lie to the right in the same row, or below;
   * the other way round, the arrow's width or height would be negative.
   */
  readonly arrows: readonly {
    readonly from: string
    readonly to: string
    readonly label?: string
  }[]
}

type Cell = readonly [column: number, row: number]

interface Frame {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

// In EMU.
const BOX = { width: 2_000_000, height: 800_000 }
/**
 * From one box's edge to the same edge of the next. Less the box itself, this leaves gaps of
 * 864,000 across and 1,000,000 down, in which a label fits.
 */
const STEP = { x: 2_864_000, y: 1_800_000 }
const LABEL = { width: 640_000, height: 320_000 }

/** The drawings of a diagram below its slide's title, with ids from `firstId` on. */
export function diagramShapes({ id: diagramId, boxes, arrows }: Diagram, firstId: number): string {
  const frameOf = (key: string): Frame => {
    const [column, row] = boxes[key]!.at
    return { x: 800_000 + column * STEP.x, y: 2_300_000 + row * STEP.y, ...BOX }
  }
  // Later shapes cover earlier ones, so labels come after the arrows that they sit on. With
  // `firstId` 10, two boxes, an arrow and its label get 10 to 13.
  const shapes = [
    ...Object.entries(boxes).map(([key, { text }]) => {
      const name = diagramName({ diagramId, part: "node", key })
      return { name, frame: frameOf(key), geometry: preset("roundRect"), paint: boxPaint, text }
    }),
    ...arrows.map(({ from, to }, index) => {
      const name = diagramName({ diagramId, part: "edge", number: index + 1, from, to })
      const frame = between(frameOf(from), frameOf(to))
      return { name, frame, geometry: arrow(frame), paint: arrowPaint, text: "" }
    }),
    ...arrows.flatMap(({ from, to, label: text }, index) => {
      // The number in a label's name is that of its arrow, so arrows without a label leave gaps in
      // the count.
      if (text === undefined) return []
      const name = diagramName({ diagramId, part: "label", number: index + 1 })
      const { x, y, width, height } = between(frameOf(from), frameOf(to))
      // Centres the label on the arrow. Between the cells [0, 0] and [1, 0] the arrow starts at x
      // 2,800,000 and is 864,000 wide, so the label starts at 2,912,000.
      const middle = { x: x + (width - LABEL.width) / 2, y: y + (height - LABEL.height) / 2 }
      return [
        { name, frame: { ...middle, ...LABEL }, geometry: preset("rect"), paint: labelPaint, text }
      ]
    })
  ]
  return shapes.map((shape, index) => shapeXml(firstId + index, shape)).join("")
}

/** The way from a box to the next one on its right or below it. */
const between = (from: Frame, to: Frame): Frame =>
  from.y === to.y
    ? {
        x: from.x + from.width,
        y: from.y + from.height / 2,
        width: to.x - from.x - from.width,
        height: 0
      }
    : {
        x: from.x + from.width / 2,
        y: from.y + from.height,
        width: 0,
        height: to.y - from.y - from.height
      }

const preset = (name: string): string => `<a:prstGeom prst="${name}"><a:avLst/></a:prstGeom>`

/**
 * The path is as large as the frame, so its points are in the same units. One of the two sizes is
 * 0, which makes the line level or upright.
 */
const arrow = ({ width, height }: Frame): string =>
  `<a:custGeom><a:avLst/><a:gdLst/><a:ahLst/><a:cxnLst/><a:rect l="l" t="t" r="r" b="b"/><a:pathLst><a:path w="${width}" h="${height}" fill="none"><a:moveTo><a:pt x="0" y="0"/></a:moveTo><a:lnTo><a:pt x="${width}" y="${height}"/></a:lnTo></a:path></a:pathLst></a:custGeom>`

const solid = (colour: string): string =>
  `<a:solidFill><a:schemeClr val="${colour}"/></a:solidFill>`
const boxPaint = `${solid("bg2")}<a:ln w="19050">${solid("accent1")}</a:ln>`
/**
 * The tail end is where the line stops, so the head points at `to`.
 */
const arrowPaint = `<a:noFill/><a:ln w="19050">${solid("accent6")}<a:tailEnd type="triangle"/></a:ln>`
/**
 * A filled background, which hides the piece of arrow behind the text.
 */
const labelPaint = solid("bg1")

interface Shape {
  readonly name: string
  readonly frame: Frame
  readonly geometry: string
  readonly paint: string
  readonly text: string
}

const shapeXml = (id: number, { name, frame, geometry, paint, text }: Shape): string =>
  `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="${name}"/><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="${frame.x}" y="${frame.y}"/><a:ext cx="${frame.width}" cy="${frame.height}"/></a:xfrm>${geometry}${paint}</p:spPr>${text === "" ? "" : `<p:txBody><a:bodyPr wrap="none" lIns="36000" tIns="18000" rIns="36000" bIns="18000" anchor="ctr"/><a:lstStyle/><a:p><a:pPr algn="ctr"/><a:r><a:rPr lang="en-GB" sz="1400">${solid("tx1")}</a:rPr><a:t>${text}</a:t></a:r></a:p></p:txBody>`}</p:sp>`
