/*
 * Reads the drawing part of a diagram into shape nodes and the coordinate space they are written
 * in. The shape tree goes through the same parser as other shape trees, and the group properties
 * at its top give the space. A part that can't be read, or has no shape tree, gives undefined.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import { parseTransform } from "../../paint/parseTransform.ts"
import { parseShapeTree } from "../../source/parseShapeTree.ts"
import type { PptxSourceModel } from "../../source/PptxSourceModel.ts"
import { createSidecarIdFactory } from "../../source/rawSidecars.ts"
import type { ChildTransform, ShapeNode } from "../../source/ShapeNode.ts"
import { navigateOrdered } from "../../xml/readOrderedXml.ts"
import { emuAttr, getChild } from "../../xml/readXml.ts"
import type { XmlNode } from "../../xml/XmlElement.ts"
import { readPartXml } from "../readPart.ts"

export interface DiagramShapes {
  readonly nodes: readonly ShapeNode[]
  /** The space of the nodes, where the drawing has one other than that of its frame. */
  readonly childTransform: ChildTransform | undefined
}

export function readDiagramDrawing(
  source: PptxSourceModel,
  partPath: PartPath
): DiagramShapes | undefined {
  const trees = readPartXml(source, partPath)
  const tree = getChild(getChild(trees?.plain, "drawing"), "spTree")
  if (!trees || tree === undefined) return undefined
  // The ordered tree must be walked to the same spTree as the plain one, since the parser is given
  // both for the same shapes.
  const ordered = navigateOrdered(trees.ordered, ["drawing", "spTree"])
  return {
    nodes: parseShapeTree(tree, partPath, createSidecarIdFactory(partPath), ordered),
    childTransform: parseDiagramChildTransform(tree)
  }
}

export function parseDiagramChildTransform(tree: XmlNode): ChildTransform | undefined {
  const properties = getChild(tree, "grpSpPr")
  const place = getChild(properties, "xfrm")
  const offset = getChild(place, "chOff")
  const extent = getChild(place, "chExt")
  // Stands in for a missing child extent, each side by itself: with only cx written, the height
  // comes from this transform.
  const frame = parseTransform(properties)
  const width = emuAttr(extent, "cx") ?? frame?.width
  const height = emuAttr(extent, "cy") ?? frame?.height
  // A space without a size is no use for scaling, so the caller falls back to that of the frame. A
  // missing offset is no obstacle and counts as 0.
  if (width === undefined || height === undefined) return undefined
  return {
    offsetX: emuAttr(offset, "x") ?? 0,
    offsetY: emuAttr(offset, "y") ?? 0,
    width,
    height
  }
}
