import {
  type ChildInOrder,
  childrenInOrder,
  emuAttr,
  findInChildren,
  getAttr,
  getChild,
  isTrue,
  type KnownNamespaces,
  localName,
  type OrderedXml,
  requiresOnly,
  type XmlNode,
  type XmlTrees
} from "../../office-files/index.ts"
import { emuToPixels } from "../base/emuToPixels.ts"
import { readDrawingAnchor } from "./readDrawingAnchor.ts"
import type { DrawingFrame, SpreadsheetDrawingAnchor } from "./SpreadsheetDrawings.ts"

/** A drawing as it stands in its part, on its own or in a group. */
export interface FoundDrawing {
  /** A frame holds a chart, or something else that isn't drawn by its own shape. */
  readonly kind: "frame" | "picture" | "shape"
  readonly node: XmlNode
  readonly ordered?: OrderedXml
  readonly zIndex: number
  /** Of a drawing in a group it is the group's. Nothing when the place can't be read. */
  readonly anchor: SpreadsheetDrawingAnchor | undefined
  readonly group?: GroupPlace
}

/** Where a drawing lies in its group. */
interface GroupPlace {
  readonly frame: DrawingFrame
  /** Of the whole group, in pixels at 100 %. */
  readonly size: { readonly width: number; readonly height: number }
}

const DRAWING = "http://schemas.microsoft.com/office/drawing/"
/** Of what a file has for newer programs alone, we know the newer charts. */
const KNOWN: KnownNamespaces = {
  namespaces: new Set([
    `${DRAWING}2014/chartex`,
    `${DRAWING}2015/9/8/chartex`,
    `${DRAWING}2015/10/21/chartex`,
    `${DRAWING}2016/5/10/chartex`
  ]),
  prefixes: new Set(["cx", "cx1", "cx2", "cx4"])
}

const ANCHORS: ReadonlySet<string> = new Set(["twoCellAnchor", "oneCellAnchor", "absoluteAnchor"])
const KINDS: ReadonlyMap<string, FoundDrawing["kind"]> = new Map([
  ["graphicFrame", "frame"],
  ["pic", "picture"],
  ["sp", "shape"]
])

/** All that one drawing part shows, from the back to the front. */
export function listDrawings({ plain, ordered }: XmlTrees): readonly FoundDrawing[] {
  const found: FoundDrawing[] = []
  for (const child of childrenInOrder(plain, ordered).flatMap(chosenChildren)) {
    if (!ANCHORS.has(localName(child.name))) continue
    const place = { anchor: readDrawingAnchor(child) }
    for (const drawing of chosenChildren(child)) collect(drawing, place, found)
  }
  return found
}

/** The children, and of those that the file has in several ways the one that we can show. */
function chosenChildren({ node, ordered }: ChildInOrder): readonly ChildInOrder[] {
  return childrenInOrder(node, ordered).flatMap((child) => {
    if (localName(child.name) !== "AlternateContent") return [child]
    const ways = childrenInOrder(child.node, child.ordered)
    const chosen =
      ways.find(
        (way) => localName(way.name) === "Choice" && requiresOnly(way.node, child.node, KNOWN)
      ) ?? ways.find((way) => localName(way.name) === "Fallback")
    return chosen ? chosenChildren(chosen) : []
  })
}

function collect(
  child: ChildInOrder,
  place: Pick<FoundDrawing, "anchor" | "group">,
  found: FoundDrawing[]
): void {
  const { name, node, ordered } = child
  const kind = KINDS.get(localName(name))
  if (isTrue(getAttr(nameOf(node), "hidden"))) return
  if (kind) found.push({ ...place, kind, node, ...(ordered && { ordered }), zIndex: found.length })
  if (localName(name) !== "grpSp") return
  for (const member of chosenChildren(child)) {
    const group = placeInGroup(node, member.node, place.group)
    collect(member, { ...place, ...(group && { group }) }, found)
  }
}

/** The element with a drawing's name, which stands under another one for each kind. */
export const nameOf = (drawing: XmlNode): XmlNode | undefined =>
  findInChildren(drawing, (name, child) =>
    localName(name).startsWith("nv") ? getChild(child, "cNvPr") : undefined
  )

/** What places and turns a drawing. */
export const transformOf = (drawing: XmlNode): XmlNode | undefined =>
  getChild(drawing, "xfrm") ??
  getChild(getChild(drawing, "spPr") ?? getChild(drawing, "grpSpPr"), "xfrm")

const length = (transform: XmlNode | undefined, child: string, attribute: string): number =>
  emuAttr(getChild(transform, child), attribute) ?? 0

/** A group has coordinates of its own for what is in it. */
function placeInGroup(
  group: XmlNode,
  member: XmlNode,
  outer: GroupPlace | undefined
): GroupPlace | undefined {
  const transform = transformOf(group)
  const own = transformOf(member)
  const width = length(transform, "chExt", "cx")
  const height = length(transform, "chExt", "cy")
  if (!own || width <= 0 || height <= 0) return outer
  const { left, top, ...whole } = outer?.frame ?? { left: 0, top: 0, width: 1, height: 1 }
  const acrossOf = (emu: number): number => (emu / width) * whole.width
  const downOf = (emu: number): number => (emu / height) * whole.height
  return {
    size: outer?.size ?? {
      width: emuToPixels(length(transform, "ext", "cx")),
      height: emuToPixels(length(transform, "ext", "cy"))
    },
    frame: {
      left: left + acrossOf(length(own, "off", "x") - length(transform, "chOff", "x")),
      top: top + downOf(length(own, "off", "y") - length(transform, "chOff", "y")),
      width: acrossOf(length(own, "ext", "cx")),
      height: downOf(length(own, "ext", "cy"))
    }
  }
}
