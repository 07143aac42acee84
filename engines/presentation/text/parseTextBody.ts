/*
 * Turns the XML of a text body into paragraphs and runs, with handles by which an edit can find
 * them in the part again. The body's paragraphs are read one after another; each is walked in
 * document order and may fall into several when it holds a whole list. Runs, fields and breaks all
 * become text runs that share one count within their element. Properties that aren't written stay
 * undefined rather than getting a default, and children that aren't known here are collected as
 * sidecars.
 */
import type { PartPath } from "../package/PackageGraph.ts"
import type { SidecarIdFactory } from "../source/RawSidecar.ts"
import { collectUnknownSidecars, listed } from "../source/rawSidecars.ts"
import { withoutUndefined } from "../withoutUndefined.ts"
import {
  childrenInOrder,
  orderedChildChildrenList,
  type ChildInOrder
} from "../xml/readOrderedXml.ts"
import {
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  getNamespacedAttr,
  hasChild,
  isElement,
  isTrue,
  localName,
  numericAttr
} from "../xml/readXml.ts"
import type { OrderedXml, XmlNode } from "../xml/XmlElement.ts"
import { parseParagraphProperties, parseRunProperties, parseTextStyle } from "./parseTextStyle.ts"
import type {
  AutoFit,
  TextBody,
  TextBodyProperties,
  TextDirection,
  TextHyperlink,
  TextParagraph,
  TextRun
} from "./TextBody.ts"
import { textHandle, textNodeId, type TableCellPlace } from "./textHandles.ts"

/** The drawing that a text belongs to. */
export interface TextOwnerNode {
  readonly partPath: PartPath
  readonly nextId: SidecarIdFactory
  readonly nodeId?: string | undefined
  readonly orderingSlot: number
  readonly tableCell?: TableCellPlace
}

/** `ordered` is the content of `element` in order. */
export function parseTextBody(
  element: XmlNode,
  ordered: OrderedXml | undefined,
  owner: TextOwnerNode
): TextBody {
  // Ordered content is matched to the paragraphs by index, so both have to come from the same
  // element.
  const orderedParagraphs = orderedChildChildrenList(ordered, "p")
  const paragraphs: TextParagraph[] = []
  getChildArray(element, "p").forEach((paragraph, index) => {
    const ordered = orderedParagraphs[index]
    // The length so far serves as the first index, because one element can give several
    // paragraphs: if the first one falls into three, the second starts at index 3.
    for (const parsed of parseParagraph(paragraph, ordered, owner, paragraphs.length))
      paragraphs.push(parsed)
  })
  return withoutUndefined({
    properties: parseTextBodyProperties(getChild(element, "bodyPr")),
    listStyle: parseTextStyle(getChild(element, "lstStyle")),
    // A list that grew keeps room for sixteen more, a copy is as long as it need be.
    paragraphs: [...paragraphs],
    rawSidecars: listed(collectUnknownSidecars(element, BODY_CHILDREN, owner.nextId))
  })
}

/**
 * What is named here is parsed above; other children of the body go to the sidecars.
 */
const BODY_CHILDREN: ReadonlySet<string> = new Set(["bodyPr", "lstStyle", "p"])

function parseTextBodyProperties(element: XmlNode | undefined): TextBodyProperties | undefined {
  if (!isElement(element)) return undefined
  // Both scales stand on the `normAutofit` child and not on the body properties themselves.
  const shrink = getChild(element, "normAutofit")
  const fontScale = numericAttr(shrink, "fontScale")
  const reduction = numericAttr(shrink, "lnSpcReduction")
  const wrap = getAttr(element, "wrap")
  const rotation = numericAttr(element, "rot")
  // Keeps a flag that is absent apart from one that is written as false.
  const flag = (name: string) => {
    const written = getAttr(element, name)
    return written === undefined ? undefined : isTrue(written)
  }
  // Scales become fractions and the rotation degrees: a `fontScale` of 90000 gives 0.9, a `rot` of
  // 5400000 gives 90. A `wrap` other than the two known values counts as not written.
  const properties: TextBodyProperties = withoutUndefined({
    anchor: parseTextAnchor(getAttr(element, "anchor")),
    anchorCenter: flag("anchorCtr"),
    marginLeft: emuAttr(element, "lIns"),
    marginRight: emuAttr(element, "rIns"),
    marginTop: emuAttr(element, "tIns"),
    marginBottom: emuAttr(element, "bIns"),
    wrap: wrap === "none" || wrap === "square" ? wrap : undefined,
    autoFit: parseAutoFit(element),
    fontScale: fontScale === undefined ? undefined : fontScale / 100000,
    lnSpcReduction: reduction === undefined ? undefined : reduction / 100000,
    numCol: numericAttr(element, "numCol"),
    spcCol: emuAttr(element, "spcCol"),
    rtlCol: flag("rtlCol"),
    rotation: rotation === undefined ? undefined : rotation / 60000,
    vert: parseTextDirection(getAttr(element, "vert")),
    spaceFirstLastParagraph: flag("spcFirstLastPara")
  })
  // An element that states nothing known gives the same result as a missing one.
  return Object.keys(properties).length > 0 ? properties : undefined
}

export function parseTextAnchor(anchor: string | undefined): TextBodyProperties["anchor"] {
  // Absent stays undefined, while any value without an entry in the map, `t` among them, becomes
  // "top".
  return anchor === undefined ? undefined : (ANCHORS.get(anchor) ?? "top")
}

const ANCHORS: ReadonlyMap<string, "middle" | "bottom"> = new Map([
  ["ctr", "middle"],
  ["b", "bottom"]
])

export function parseTextDirection(direction: string | undefined): TextDirection | undefined {
  // A direction that isn't in the list counts as not written.
  return TEXT_DIRECTIONS.find((known) => known === direction)
}

const TEXT_DIRECTIONS = [
  "horz",
  "vert",
  "vert270",
  "wordArtVert",
  "wordArtVertRtl",
  "eaVert",
  "mongolianVert"
] as const

function parseAutoFit(element: XmlNode): AutoFit | undefined {
  // The first match wins if several are present. The XML name `spAutoFit` and the value
  // `spAutofit` differ in case.
  if (hasChild(element, "normAutofit")) return "normAutofit"
  if (hasChild(element, "spAutoFit")) return "spAutofit"
  return hasChild(element, "noAutofit") ? "noAutofit" : undefined
}

/**
 * One paragraph as a reader sees it, or several: some programs write a whole list into one element, with new
 * properties before the text of each bullet. `firstIndex` is the place of the first one in the text.
 */
function parseParagraph(
  element: XmlNode,
  ordered: OrderedXml | undefined,
  owner: TextOwnerNode,
  firstIndex: number
): TextParagraph[] {
  const children = childrenInOrder(element, ordered)
  const isSplit = hasMultipleBulletPPr(element, ordered)
  // A split element starts with a piece without properties, which the first bullet fills in.
  // Otherwise there is exactly one piece, with the element's only or first property set.
  const pieces: { properties: XmlNode | undefined; readonly runs: TextRun[] }[] = [
    { properties: isSplit ? undefined : getChild(element, "pPr"), runs: [] }
  ]
  let runIndex = 0
  for (const { name, node } of children) {
    const local = localName(name)
    // In a split element, a property set without a bullet neither starts a piece nor changes the
    // current one.
    if (local === "pPr" && isSplit && hasBullet(node)) {
      const first = pieces[0]!
      // What stands before the first bullet goes with it.
      if (first.properties === undefined) first.properties = node
      else pieces.push({ properties: node, runs: [] })
    }
    if (local === "r" || local === "fld" || local === "br") {
      const parse = local === "br" ? parseBreakRun : parseRun
      // With `firstIndex` 3, two runs after the first bullet and one after the second, the runs
      // get the paragraph indexes 3, 3 and 4 and the run indexes 0, 1 and 2.
      const paragraphIndex = firstIndex + pieces.length - 1
      // A run is found in the file by its place in the element, so the count goes on in the next piece.
      pieces
        .at(-1)!
        .runs.push(
          parse(
            node,
            owner.partPath,
            owner.nextId,
            owner.nodeId,
            owner.orderingSlot,
            paragraphIndex,
            runIndex++,
            owner.tableCell
          )
        )
    }
  }
  // The element has one set of end properties, which every piece of it receives.
  const end = getChild(element, "endParaRPr")
  const endParagraphProperties = parseRunProperties(end)
  return pieces.map(({ properties, runs }, place) => {
    // Gives the same number as the runs of this piece were given above, so the handles of a
    // paragraph and its runs agree.
    const index = firstIndex + place
    const nodeId = textNodeId(
      "paragraph",
      owner.nodeId,
      owner.orderingSlot,
      index,
      0,
      owner.tableCell
    )
    return withoutUndefined({
      properties: parseParagraphProperties(properties),
      runs: [...runs],
      endParagraphProperties,
      endParagraphFontSize: endParagraphProperties?.fontSize,
      handle: textHandle(owner.partPath, nodeId, index)
    })
  })
}

/** Whether the element holds a list: at least two property sets have a bullet. */
export function hasMultipleBulletPPr(element: XmlNode, ordered: OrderedXml | undefined): boolean {
  // Settles the usual paragraph, with one property set or none, without putting its children in
  // order.
  if (getChildArray(element, "pPr").length < 2) return false
  return childrenInOrder(element, ordered).filter(isBulletProperties).length > 1
}

const isBulletProperties = ({ name, node }: ChildInOrder): boolean =>
  localName(name) === "pPr" && hasBullet(node)

/**
 * Picture bullets and an explicit "no bullet" don't count, so they never split a paragraph.
 */
const hasBullet = (properties: XmlNode): boolean =>
  hasChild(properties, "buChar") || hasChild(properties, "buAutoNum")

export function parseRun(
  element: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  ownerNodeId: string | undefined,
  ownerOrderingSlot: number,
  paragraphIndex: number,
  runIndex: number,
  tableCell?: TableCellPlace
): TextRun {
  const nodeId = textNodeId(
    "run",
    ownerNodeId,
    ownerOrderingSlot,
    paragraphIndex,
    runIndex,
    tableCell
  )
  const properties = getChild(element, "rPr")
  // A field is told from a plain run by its attributes: its `type`, or an empty string if it has
  // only an `id`. A run with neither has no `fieldType`.
  return withoutUndefined({
    kind: "textRun" as const,
    text: getChildText(element, "t") ?? "",
    fieldType: getAttr(element, "type") ?? (getAttr(element, "id") === undefined ? undefined : ""),
    properties: parseRunProperties(properties),
    hyperlink: parseHyperlink(getChild(properties, "hlinkClick")),
    handle: textHandle(partPath, nodeId, runIndex),
    rawSidecars: listed(
      collectUnknownSidecars(element, RUN_CHILDREN, nextId),
      collectUnknownSidecars(properties, RUN_PROPERTY_CHILDREN, nextId)
    )
  })
}

/**
 * Unknown children are looked for on two levels, in the run and in its properties, each with its
 * own set of known names.
 */
const RUN_CHILDREN: ReadonlySet<string> = new Set(["rPr", "pPr", "t"])
const RUN_PROPERTY_CHILDREN: ReadonlySet<string> = new Set([
  "ln",
  "noFill",
  "solidFill",
  "gradFill",
  "pattFill",
  "effectLst",
  "highlight",
  "uFill",
  "latin",
  "ea",
  "cs",
  "sym",
  "hlinkClick"
])

/**
 * A line break is a run whose text is a newline. The parameters match those of `parseRun` so that
 * the caller can use either one, which is why the unused `_nextId` is there.
 */
export function parseBreakRun(
  element: XmlNode,
  partPath: PartPath,
  _nextId: SidecarIdFactory,
  ownerNodeId: string | undefined,
  ownerOrderingSlot: number,
  paragraphIndex: number,
  runIndex: number,
  tableCell?: TableCellPlace
): TextRun {
  const nodeId = textNodeId(
    "run",
    ownerNodeId,
    ownerOrderingSlot,
    paragraphIndex,
    runIndex,
    tableCell
  )
  return withoutUndefined({
    kind: "textRun" as const,
    text: "\n",
    properties: parseRunProperties(getChild(element, "rPr")),
    handle: textHandle(partPath, nodeId, runIndex)
  })
}

function parseHyperlink(link: XmlNode | undefined): TextHyperlink | undefined {
  if (link === undefined) return undefined
  // Attributes that are written but empty are treated as absent, and `keepsTextColor` is either
  // true or missing, never false.
  return withoutUndefined({
    relationshipId: getNamespacedAttr(link, "id") || undefined,
    action: getAttr(link, "action") || undefined,
    tooltip: getAttr(link, "tooltip") || undefined,
    keepsTextColor: keepsTextColor(link) || undefined
  })
}

/**
 * The setting sits in an extension of the link, and a single extension with the value `tx` is
 * enough.
 */
function keepsTextColor(link: XmlNode): boolean {
  return getChildArray(getChild(link, "extLst"), "ext").some(
    (extension) => getAttr(getChild(extension, "hlinkClr"), "val") === "tx"
  )
}
