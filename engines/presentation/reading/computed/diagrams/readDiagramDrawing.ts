/*
 * Turns the text of a diagram's drawing into shape nodes, their count and the space that they are
 * laid out in. The XML is parsed once into a plain and an ordered tree, and the shape parser gets
 * the same spTree from both.
 */
import { emuAttr, getChild, navigateOrdered, type XmlNode } from "../../../../office-files/index.ts"
import { createPartReader, tryParseXml } from "../../inherited/readPart.ts"
import { createSidecarIdFactory } from "../../origin/rawSidecars.ts"
import { parseTransform } from "../../paint/parseTransform.ts"
import { flattenSourceShapeTree } from "../../shapes/flattenSourceShapeTree.ts"
import { parseShapeTree } from "../../shapes/parseShapeTree.ts"
import type { ChildTransform, ShapeNode } from "../../shapes/ShapeNode.ts"

export interface DiagramShapes {
  readonly nodes: readonly ShapeNode[]
  /** With those in groups. */
  readonly shapeCount: number
  /** The space of the nodes, where the drawing has one other than that of its frame. */
  readonly childTransform: ChildTransform | undefined
}

/** A drawing that is no XML has no nodes. */
export const readDiagramDrawing = createPartReader((text, partPath): DiagramShapes => {
  const trees = tryParseXml(text)
  const tree = getChild(getChild(trees?.plain, "drawing"), "spTree")
  const ordered = navigateOrdered(trees?.ordered, ["drawing", "spTree"])
  const nodes = parseShapeTree(tree, partPath, createSidecarIdFactory(partPath), ordered)
  return {
    nodes,
    shapeCount: flattenSourceShapeTree(nodes).length,
    childTransform: parseDiagramChildTransform(tree)
  }
})

export function parseDiagramChildTransform(tree: XmlNode | undefined): ChildTransform | undefined {
  const properties = getChild(tree, "grpSpPr")
  const place = getChild(properties, "xfrm")
  const offset = getChild(place, "chOff")
  const extent = getChild(place, "chExt")
  const frame = parseTransform(properties)
  // Each side falls back by itself: with cx missing from chExt and a group 9144000 wide, the space
  // is 9144000 wide too, whatever cy says.
  const width = emuAttr(extent, "cx") ?? frame?.width
  const height = emuAttr(extent, "cy") ?? frame?.height
  // A missing offset counts as 0, but a size has no such default, so without one there is no space
  // at all.
  if (width === undefined || height === undefined) return undefined
  return {
    offsetX: emuAttr(offset, "x") ?? 0,
    offsetY: emuAttr(offset, "y") ?? 0,
    width,
    height
  }
}
