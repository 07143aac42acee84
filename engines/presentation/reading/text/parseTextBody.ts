/*
 * Reads the text of a shape or a table cell into a TextBody: body properties, list style and
 * paragraphs with their runs. Paragraphs of the usual form take a short way that needs no document
 * order. As soon as one paragraph holds anything else, the whole body is read in order, which lets
 * lists inside one element be split and alternatives be resolved. Indexes of paragraphs and runs
 * go into the handles, so what has no countable place in the file loses its handle. Unknown
 * elements are kept as raw sidecars, and absent values stay absent because that means they are
 * inherited.
 */
import {
  type ChildInOrder,
  childrenInOrder,
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  getNamespacedAttr,
  hasChild,
  hasOtherChild,
  isElement,
  isTrue,
  localName,
  type Mutable,
  numericAttr,
  orderedChildChildrenList,
  type OrderedXml,
  type PartPath,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { choiceRequirementsSupported } from "../origin/choiceRequirementsSupported.ts"
import type { RawSidecar, SidecarIdFactory } from "../origin/RawSidecar.ts"
import { collectUnknownSidecars, listed, sidecarOf } from "../origin/rawSidecars.ts"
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
import {
  textHandle,
  textNodeId,
  type TableCellPlace,
  withoutHandle,
  withoutTextHandles
} from "./textHandles.ts"

/** The drawing that a text belongs to. */
export interface TextOwnerNode {
  readonly partPath: PartPath
  readonly nextId: SidecarIdFactory
  readonly nodeId?: string | undefined
  readonly orderingSlot: number
  /**
   * Goes into the ids of paragraphs and runs when the text stands in a table cell.
   */
  readonly tableCell?: TableCellPlace
}

/** `ordered` is the content of `element` in order. */
export function parseTextBody(
  element: XmlNode,
  ordered: OrderedXml | undefined,
  owner: TextOwnerNode
): TextBody {
  const properties = parseTextBodyProperties(getChild(element, "bodyPr"))
  const listStyle = parseTextStyle(getChild(element, "lstStyle"))
  // Optional fields are added only when there is something to say, as an absent field means
  // "inherit".
  const body: Mutable<TextBody> = { paragraphs: parseParagraphs(element, ordered, owner) }
  if (properties) body.properties = properties
  if (listStyle) body.listStyle = listStyle
  const rawSidecars = collectUnknownSidecars(element, BODY_CHILDREN, owner.nextId)
  if (rawSidecars.length > 0) body.rawSidecars = rawSidecars
  return body
}

/**
 * What isn't named here is kept as a sidecar, so a child that gets a parser of its own must be
 * added, or it would be kept twice.
 */
const BODY_CHILDREN: ReadonlySet<string> = new Set(["bodyPr", "lstStyle", "p"])

function parseTextBodyProperties(element: XmlNode | undefined): TextBodyProperties | undefined {
  if (!isElement(element)) return undefined
  // Both percentages sit on normAutofit in thousandths of a percent: 62500 becomes 0.625 and 20000
  // becomes 0.2. Without that element they stay undefined.
  const shrink = getChild(element, "normAutofit")
  const fontScale = numericAttr(shrink, "fontScale")
  const reduction = numericAttr(shrink, "lnSpcReduction")
  const wrap = getAttr(element, "wrap")
  const rotation = numericAttr(element, "rot")
  // Has three answers: a written "0" gives false and overrides what is inherited, while a missing
  // attribute gives undefined and inherits.
  const flag = (name: string) => {
    const written = getAttr(element, name)
    return written === undefined ? undefined : isTrue(written)
  }
  // Angles are written in 60000ths of a degree, so a `rot` of 5400000 becomes 90.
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
  // Properties that say nothing are the same as none.
  return Object.keys(properties).length > 0 ? properties : undefined
}

/**
 * A missing anchor is inherited. A written one that isn't "ctr" or "b" counts as "top", and that
 * includes "t" itself.
 */
export function parseTextAnchor(anchor: string | undefined): TextBodyProperties["anchor"] {
  return anchor === undefined ? undefined : (ANCHORS.get(anchor) ?? "top")
}

const ANCHORS: ReadonlyMap<string, "middle" | "bottom"> = new Map([
  ["ctr", "middle"],
  ["b", "bottom"]
])

/**
 * Unlike an anchor, an unknown direction gives undefined and so is inherited.
 */
export function parseTextDirection(direction: string | undefined): TextDirection | undefined {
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
  // The element is spelt spAutoFit and the value "spAutofit"; the two must not be made alike.
  if (hasChild(element, "normAutofit")) return "normAutofit"
  if (hasChild(element, "spAutoFit")) return "spAutofit"
  return hasChild(element, "noAutofit") ? "noAutofit" : undefined
}

function parseParagraphs(
  body: XmlNode,
  orderedBody: OrderedXml | undefined,
  owner: TextOwnerNode
): readonly TextParagraph[] {
  const elements = getChildArray(body, "p")
  // One paragraph out of the ordinary sends the whole body the long way.
  if (elements.every(isPlain))
    return elements.map((element, index) => {
      // With only `r` elements among the runs, the place in this array is also the place among all
      // runs, the same index that parseRuns counts.
      const runs = getChildArray(element, "r").map((run, place) =>
        parseAnyRun("r", run, owner, index, place)
      )
      return paragraphOf(element, getChild(element, "pPr"), { runs }, owner, index)
    })
  // Runs parallel to `elements`: the same place means the same paragraph.
  const ordered = orderedChildChildrenList(orderedBody, "p")
  const paragraphs: TextParagraph[] = []
  elements.forEach((element, place) => {
    for (const { properties, children } of splitList(element, ordered[place])) {
      // Counts the paragraphs made so far, not the elements. If the first element splits into
      // three, the second starts at 3. Each element gives at least one piece, so equal lengths at
      // the end mean that nothing was split.
      const index = paragraphs.length
      const content = parseRuns(children, owner, index)
      paragraphs.push(paragraphOf(element, properties, content, owner, index))
    }
  })
  // An editor finds a paragraph in the file by its place, which a list in one element moves for all behind it.
  return paragraphs.length === elements.length ? paragraphs : withoutTextHandles(paragraphs)
}

/** Most paragraphs have one set of properties and runs of one kind, which follow each other as they are. */
function isPlain(paragraph: XmlNode): boolean {
  // Two property sets may mean a list in one element, which only the document order can take
  // apart.
  return (
    !hasOtherChild(paragraph, PLAIN_PARAGRAPH_CHILDREN) &&
    getChildArray(paragraph, "pPr").length < 2
  )
}

const PLAIN_PARAGRAPH_CHILDREN: ReadonlySet<string> = new Set(["pPr", "r", "endParaRPr"])

interface ListPiece {
  /**
   * Not readonly, as the first piece gets its properties only when the first bullet turns up.
   */
  properties: XmlNode | undefined
  readonly children: ChildInOrder[]
}

/**
 * Some programs write a whole list into one element, with new properties before the text of each bullet. A reader
 * sees several paragraphs.
 */
function splitList(element: XmlNode, ordered: OrderedXml | undefined): readonly ListPiece[] {
  // In a list each piece takes the properties of its own bullet. Otherwise there is a single piece
  // with the paragraph's first pPr.
  const isList = hasMultipleBulletPPr(element, ordered)
  const first: ListPiece = {
    properties: isList ? undefined : getChild(element, "pPr"),
    children: []
  }
  const pieces = [first]
  // The children pPr, r, pPr, r with a bullet in both property sets give two pieces of one run
  // each. A pPr without a bullet opens no new piece.
  for (const child of childrenInOrder(element, ordered)) {
    if (isList && isBulletProperties(child)) {
      // What stands before the first bullet goes with it.
      if (first.properties === undefined) first.properties = child.node
      else pieces.push({ properties: child.node, children: [] })
    }
    // The property sets land here too; parseRuns passes over them.
    pieces.at(-1)!.children.push(child)
  }
  return pieces
}

/**
 * The properties come apart from the element because the pieces of a split list share one element.
 * They also share its endParaRPr, which is read from the element for each of them.
 */
function paragraphOf(
  element: XmlNode,
  properties: XmlNode | undefined,
  content: ParagraphContent,
  { partPath, nodeId, orderingSlot, tableCell }: TextOwnerNode,
  index: number
): TextParagraph {
  const paragraph: Mutable<TextParagraph> = { ...content }
  // A paragraph is no run, so its id has 0 in the place of the run index.
  const id = textNodeId("paragraph", nodeId, orderingSlot, index, 0, tableCell)
  const handle = textHandle(partPath, id, index)
  if (handle) paragraph.handle = handle
  const own = parseParagraphProperties(properties)
  if (own) paragraph.properties = own
  const end = parseRunProperties(getChild(element, "endParaRPr"))
  if (end) paragraph.endParagraphProperties = end
  // The size is repeated on the paragraph itself, for the height of an empty one.
  if (end?.fontSize !== undefined) paragraph.endParagraphFontSize = end.fontSize
  return paragraph
}

type ParagraphContent = Pick<TextParagraph, "runs" | "rawSidecars">

function parseRuns(
  children: readonly ChildInOrder[],
  owner: TextOwnerNode,
  paragraphIndex: number
): ParagraphContent {
  const runs: TextRun[] = []
  const others: RawSidecar[] = []
  // Counts r, fld and br together, and only those that are direct children of the paragraph.
  let index = 0
  for (const child of children) {
    const name = localName(child.name)
    // The index grows only here, so an alternative between two runs leaves no gap in the count.
    if (isRun(child)) runs.push(parseAnyRun(child.name, child.node, owner, paragraphIndex, index++))
    else if (!PLAIN_PARAGRAPH_CHILDREN.has(name)) {
      // Runs from an alternative are parsed with index 0 as a filler, and the handle built from it
      // is taken off again.
      const chosen = name === "AlternateContent" ? chooseRuns(child) : []
      for (const run of chosen)
        // An editor finds runs by counting the paragraph's own.
        runs.push(withoutHandle(parseAnyRun(run.name, run.node, owner, paragraphIndex, 0)))
      // An alternative without usable runs is kept raw, like any other unknown child.
      if (chosen.length === 0) others.push(sidecarOf(child.name, child.node, owner.nextId))
    }
  }
  // A list that grew keeps room for sixteen more, a copy is as long as it need be.
  return { runs: [...runs], ...(others.length > 0 && { rawSidecars: others }) }
}

/**
 * Compares the local name, so the prefix of the namespace doesn't matter.
 */
const isRun = ({ name }: ChildInOrder): boolean => RUN_NAMES.has(localName(name))
const RUN_NAMES: ReadonlySet<string> = new Set(["r", "fld", "br"])

function parseAnyRun(
  name: string,
  run: XmlNode,
  { partPath, nextId, nodeId, orderingSlot, tableCell }: TextOwnerNode,
  paragraphIndex: number,
  runIndex: number
): TextRun {
  // Both parsers are called with the same positional arguments, so their parameter lists must stay
  // in step. A field goes to parseRun.
  const parse = localName(name) === "br" ? parseBreakRun : parseRun
  return parse(run, partPath, nextId, nodeId, orderingSlot, paragraphIndex, runIndex, tableCell)
}

/** The runs of the first branch that we understand and that has any: an equation brings a plain text along. */
function chooseRuns({ node, ordered }: ChildInOrder): readonly ChildInOrder[] {
  const choices = getChildArray(node, "Choice")
  // Choices first, then fallbacks: the same order as in the loop below, so that one index fits
  // both lists.
  const orderedBranches = ["Choice", "Fallback"].flatMap((name) =>
    orderedChildChildrenList(ordered, name)
  )
  for (const [index, branch] of [...choices, ...getChildArray(node, "Fallback")].entries()) {
    // Only a Choice states requirements. Indexes from `choices.length` on belong to a Fallback,
    // which is taken without a check.
    if (index < choices.length && !choiceRequirementsSupported(branch, node)) continue
    // A branch that holds just an equation gives no runs, and the loop goes on to the next. An
    // alternative nested in a branch is resolved in the same way.
    const runs = childrenInOrder(branch, orderedBranches[index]).flatMap((child) => {
      if (localName(child.name) === "AlternateContent") return chooseRuns(child)
      return isRun(child) ? child : []
    })
    if (runs.length > 0) return runs
  }
  return []
}

/** Whether the element holds a list: at least two property sets have a bullet. */
export function hasMultipleBulletPPr(element: XmlNode, ordered: OrderedXml | undefined): boolean {
  // The count is cheap and settles nearly every paragraph before the children are put in order.
  if (getChildArray(element, "pPr").length < 2) return false
  return childrenInOrder(element, ordered).filter(isBulletProperties).length > 1
}

const isBulletProperties = ({ name, node }: ChildInOrder): boolean =>
  localName(name) === "pPr" && hasBullet(node)

/**
 * A pPr that switches bullets off with buNone doesn't count, nor does one with a picture as its
 * bullet.
 */
const hasBullet = (properties: XmlNode): boolean =>
  hasChild(properties, "buChar") || hasChild(properties, "buAutoNum")

/**
 * Reads an r or a fld; the two differ only in the field type.
 */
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
  // A run without a `t` has an empty text and still takes up its index.
  const run: Mutable<TextRun> = { kind: "textRun", text: getChildText(element, "t") ?? "" }
  // An element with a type is a field of that type, one with only an id is a field that doesn't
  // say, and one with neither is a plain run. Null stands for the last case because "" already
  // means the second.
  const fieldType = getAttr(element, "type") ?? (getAttr(element, "id") === undefined ? null : "")
  if (fieldType !== null) run.fieldType = fieldType
  const handle = textHandle(partPath, nodeId, runIndex)
  if (handle) run.handle = handle
  const written = getChild(element, "rPr")
  const properties = parseRunProperties(written)
  if (properties) run.properties = properties
  // The link is written inside the run properties but becomes a field of the run.
  const hyperlink = parseHyperlink(getChild(written, "hlinkClick"))
  if (hyperlink) run.hyperlink = hyperlink
  // Unknown children are gathered from two levels, the run and its rPr, into one list.
  const rawSidecars = listed(
    collectUnknownSidecars(element, RUN_CHILDREN, nextId),
    collectUnknownSidecars(written, RUN_PROPERTY_CHILDREN, nextId)
  )
  if (rawSidecars) run.rawSidecars = rawSidecars
  return run
}

/**
 * A field may hold a pPr, which counts as known here and gives no sidecar.
 */
const RUN_CHILDREN: ReadonlySet<string> = new Set(["rPr", "pPr", "t"])
/**
 * Names listed here leave no raw copy behind, so a new one should come with code that reads it.
 */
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
 * Takes `_nextId` only to share its signature with parseRun; a break makes no sidecars.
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
  // Empty attributes count as missing. `keepsTextColor` is either true or absent, so a false is
  // dropped as well.
  return withoutUndefined({
    relationshipId: getNamespacedAttr(link, "id") || undefined,
    action: getAttr(link, "action") || undefined,
    tooltip: getAttr(link, "tooltip") || undefined,
    keepsTextColor: keepsTextColor(link) || undefined
  })
}

function keepsTextColor(link: XmlNode): boolean {
  // The link says so in an extension: a hlinkClr with the value "tx" in any ext of its extLst is
  // enough.
  return getChildArray(getChild(link, "extLst"), "ext").some(
    (extension) => getAttr(getChild(extension, "hlinkClr"), "val") === "tx"
  )
}
