import {
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  isTrue,
  numericAttr,
  type XmlNode
} from "../../../../office-files/index.ts"
import { createPartReader, tryParseXml } from "../../inherited/readPart.ts"

/** A paragraph of a diagram. */
export interface DiagramLine {
  readonly text: string
  /** It stands below another text. */
  readonly isDetail: boolean
  readonly rightToLeft: boolean
}

/** What an outermost text of a diagram says, with all that is below it. */
export type DiagramText = readonly DiagramLine[]

export interface DiagramTexts {
  readonly texts: readonly DiagramText[]
  /** The last one leads to the first. */
  readonly isCycle: boolean
  /** The first one stands at the right. */
  readonly rightToLeft: boolean
  readonly lineCount: number
}

/** More than any author put into one diagram. */
const MOST_TEXTS = 500

/** What the data of a diagram says, without any place. */
export const readDiagramTexts = createPartReader((xml): DiagramTexts => {
  const model = getChild(tryParseXml(xml)?.plain, "dataModel")
  const points = getChildArray(getChild(model, "ptLst"), "pt")
  const links = getChildArray(getChild(model, "cxnLst"), "cxn")
    .filter((link) => (getAttr(link, "type") ?? "parOf") === "parOf")
    .toSorted((a, b) => (numericAttr(a, "srcOrd") ?? 0) - (numericAttr(b, "srcOrd") ?? 0))
  const below = new Map<string | undefined, string[]>()
  for (const link of links) {
    const [parent, child = ""] = [getAttr(link, "srcId"), getAttr(link, "destId")]
    const children = below.get(parent)
    if (children) children.push(child)
    else below.set(parent, [child])
  }
  // A text that was taken is gone: a damaged file may link in circles.
  const left = new Map(points.filter(isText).map((point) => [getAttr(point, "modelId"), point]))
  const takeBelow = (point: XmlNode) =>
    (below.get(getAttr(point, "modelId")) ?? []).flatMap((id) => {
      const child = left.get(id)
      left.delete(id)
      return child ? [child] : []
    })
  const root = points.find((point) => getAttr(point, "type") === "doc")
  const outermost = root ? takeBelow(root) : []
  const texts = outermost
    .slice(0, MOST_TEXTS)
    .map((point) => {
      const lines = linesOf(point, false)
      const waiting = takeBelow(point).toReversed()
      for (let next = waiting.pop(); next; next = waiting.pop()) {
        lines.push(...linesOf(next, true))
        waiting.push(...takeBelow(next).toReversed())
      }
      return lines
    })
    .filter((lines) => lines.length > 0)
  return {
    texts,
    isCycle: getAttr(getChild(root, "prSet"), "loCatId") === "cycle",
    rightToLeft: points.some(isReversed),
    lineCount: texts.reduce((sum, lines) => sum + lines.length, 0)
  }
})

/** Other points join two texts, or hold places. */
function isText(point: XmlNode): boolean {
  const type = getAttr(point, "type") ?? "node"
  return type === "node" || type === "asst"
}

/** Of the points that hold places, the outermost one says so for all. */
function isReversed(point: XmlNode): boolean {
  const variables = getChild(getChild(point, "prSet"), "presLayoutVars")
  return getAttr(getChild(variables, "dir"), "val") === "rev"
}

function linesOf(point: XmlNode, isDetail: boolean): DiagramLine[] {
  return getChildArray(getChild(point, "t"), "p")
    .map((paragraph) => ({
      text: getChildArray(paragraph, "r")
        .map((run) => getChildText(run, "t") ?? "")
        .join(""),
      isDetail,
      rightToLeft: isTrue(getAttr(getChild(paragraph, "pPr"), "rtl"))
    }))
    .filter(({ text }) => text.trim() !== "")
}
