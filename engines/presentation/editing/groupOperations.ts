/*
 * Groups drawings, dissolves a group and moves drawings between groups of one slide, layout or
 * master. Each operation first checks kinds and glued lines against the model, then changes the
 * part's XML, where it checks what only the tree can tell. Coordinates of the drawings are carried
 * over unchanged, which is right only between groups whose inner space equals the outer one, so
 * groups that scale or turn are refused.
 */
import type { EditableElement } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { ShapeNode } from "../reading/shapes/ShapeNode.ts"
import { carryNamespaces } from "../writing/carryNamespaces.ts"
import { createElement } from "../writing/createElement.ts"
import { boxAround, fitGroups, hasOwnSpace, removeDrawing } from "../writing/fitGroups.ts"
import { drawingsIn, locateDrawing, locateShapeTree } from "../writing/locate.ts"
import { pruneTiming } from "../writing/pruneTiming.ts"
import { FILL_NAMES } from "../writing/writeFill.ts"
import { changePart, nextDrawingShapeId } from "./changeDeck.ts"
import {
  insertBlock,
  locateNeighbours,
  locateSiblings,
  partsGluedLines,
  requireShapes
} from "./shapeBlocks.ts"

const GROUPABLE: readonly ShapeNode["kind"][] = ["shape", "image", "connector", "group", "chart"]

/** The group lies where the topmost of them was, and has them in the order that they had. */
export function groupShapes(
  source: PptxSourceModel,
  handles: readonly SourceHandle[]
): PptxSourceModel {
  const partPath = requireShapes(source, handles, GROUPABLE)
  if (partsGluedLines(source, handles)) {
    throw new Error("connector endpoint crosses the selection boundary")
  }
  const id = nextDrawingShapeId(source.packageGraph, partPath)
  return changePart(source, partPath, (root) => {
    const drawings = locateSiblings(root, handles)
    const box = boxAround(drawings)
    if (!box) throw new Error("every selected shape requires a complete transform")
    // The edges are rounded and the size is taken from them, so the right edge stays true: from
    // 0.4 to 10.6 gives 0 and 11, whereas a rounded width of 10.2 would end at 10.
    const [left, top] = [Math.round(box.left), Math.round(box.top)]
    const [width, height] = [Math.round(box.right) - left, Math.round(box.bottom) - top]
    const xml = [
      `<p:grpSp><p:nvGrpSpPr><p:cNvPr id="${id}" name="Group ${Number(id) - 1}"/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr>`,
      `<p:grpSpPr><a:xfrm><a:off x="${left}" y="${top}"/><a:ext cx="${width}" cy="${height}"/>`,
      `<a:chOff x="${left}" y="${top}"/><a:chExt cx="${width}" cy="${height}"/></a:xfrm></p:grpSpPr></p:grpSp>`
    ]
    // The inner space (chOff, chExt) equals the outer one (off, ext), so the children need no new
    // coordinates.
    const parent = drawings[0]!.parent!
    const group = createElement(parent, xml.join(""))
    // The group has to go in before the topmost drawing while that one still stands in the parent;
    // afterwards the drawings move inside and leave the group in its place.
    parent.insert(group, drawings.at(-1))
    for (const drawing of drawings) group.insert(drawing)
  })
}

/** Its children take its place, in the fill that it gave them. */
export function ungroupShape(source: PptxSourceModel, handle: SourceHandle): PptxSourceModel {
  const partPath = requireShapes(source, [handle], ["group"])
  if (partsGluedLines(source, [handle])) throw new Error("a line is glued to the group itself")
  return changePart(source, partPath, (root) => {
    const group = locateDrawing(root, handle)
    const children = drawingsIn(group)
    if (children.length === 0) throw new Error("group must contain at least one child")
    requireSharedSpace([group])
    // A child with grpFill borrows the fill of its group and would lose it outside. Each gets a
    // clone, since one element can't stand in several places.
    const fill = group.child("grpSpPr")?.elements.find(({ local }) => FILL_NAMES.includes(local))
    for (const child of children) {
      // Done while the child is still inside, since XML prefixes may be declared on the group that
      // goes away.
      carryNamespaces(child, group.parent!)
      const properties = child.elements.find(({ local }) => /^(?:sp|grpSp)Pr$/.test(local))
      if (fill) properties?.child("grpFill")?.replaceWith(fill.clone())
    }
    group.replaceWith(...children)
    pruneTiming(root)
  })
}

const MOVABLE: readonly ShapeNode["kind"][] = [...GROUPABLE, "table"]

export interface ShapeDestination {
  readonly shapeHandles: readonly SourceHandle[]
  /** A group, or the slide, layout or master itself. */
  readonly destinationHandle: SourceHandle
  readonly beforeShapeHandle?: SourceHandle
}

/** Moves neighbours into a group, out of one, or among their siblings. They stay where they are on the slide. */
export function moveShapes(
  source: PptxSourceModel,
  { shapeHandles, destinationHandle, beforeShapeHandle }: ShapeDestination
): PptxSourceModel {
  const partPath = requireShapes(source, shapeHandles, MOVABLE)
  if (destinationHandle.partPath !== partPath) throw new Error("the destination is another slide")
  return changePart(source, partPath, (root) => {
    const moved = locateNeighbours(root, shapeHandles)
    const before = beforeShapeHandle && locateDrawing(root, beforeShapeHandle)
    // A handle without a nodeId means the slide, layout or master, whose shape tree takes the
    // drawings.
    const isGroup = destinationHandle.nodeId !== undefined
    const destination = isGroup ? locateDrawing(root, destinationHandle) : locateShapeTree(root)
    if (isGroup && destination.local !== "grpSp") throw new Error("the destination is no group")
    const around = groupsAround(destination)
    // The destination's own groups are part of the check: moving group 5 into group 6 that lies
    // within 5 finds 5 around the destination and is refused.
    if (moved.some((drawing) => around.includes(drawing))) {
      throw new Error("a group can't be moved into itself")
    }
    // Kept now, because after the insertion the parent of the moved drawings is the destination.
    const origin = moved[0]!.parent!
    // Another order parts nothing.
    if (destination !== origin) {
      if (partsGluedLines(source, shapeHandles)) {
        throw new Error("connector endpoint crosses the moved block boundary")
      }
      // Both ways are checked: the groups that the drawings leave and those that they enter.
      requireSharedSpace([...around, ...groupsAround(origin)])
    }
    insertBlock(destination, moved, before)
    if (destination === origin) return
    fitGroups(destination)
    // A group that lost its last child is taken away; one that still has some gets its box fitted
    // to them.
    if (drawingsIn(origin).length === 0) removeDrawing(origin)
    else fitGroups(origin)
  })
}

/** With the element itself, where it is one. */
function groupsAround(element: EditableElement): readonly EditableElement[] {
  // Goes outward from the innermost group and ends at the first parent that isn't one, such as the
  // shape tree.
  return element.local === "grpSp" ? [element, ...groupsAround(element.parent!)] : []
}

function requireSharedSpace(groups: readonly EditableElement[]): void {
  if (groups.some(hasOwnSpace)) throw new Error("shapes of a scaled or turned group can't leave it")
}
