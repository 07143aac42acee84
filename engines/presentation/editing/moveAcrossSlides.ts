/*
 * Moves XML drawings from one slide of the package to another. All checks run before the first
 * change. The drawings then get ids that are free on the destination and links that start from it,
 * and are inserted there; last, the originals are taken out of the slide they came from. Each step
 * hands a new package graph to the next, and the model is made from the final one.
 */
import { changePartXml, type EditableElement, readPartXml } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { carryNamespaces } from "../writing/carryNamespaces.ts"
import { locateDrawing, locateShapeTree } from "../writing/locate.ts"
import { pruneTiming } from "../writing/pruneTiming.ts"
import { nextDrawingShapeIds, withPackage } from "./changeDeck.ts"
import { relinkElement } from "./relinkElement.ts"
import { insertBlock, locateNeighbours, partsGluedLines, requireShapes } from "./shapeBlocks.ts"

export interface SlideDestination {
  readonly shapeHandles: readonly SourceHandle[]
  readonly destinationSlideHandle: SourceHandle
  readonly beforeShapeHandle?: SourceHandle
}

/** Neighbours that lie in no group go to the same place on another slide, with all that they show or lead to. */
export function moveShapesAcrossSlides(
  source: PptxSourceModel,
  { shapeHandles, destinationSlideHandle: { partPath: to }, beforeShapeHandle }: SlideDestination
): PptxSourceModel {
  const from = requireShapes(source, shapeHandles, ["shape", "image", "connector", "chart"])
  // Both paths must be slides, which rules out layouts and masters as well as a move within one
  // slide.
  const isMove = from !== to && [from, to].every((path) => findByPartPath(source.slides, path))
  if (!isMove) throw new Error("shapes move from one slide to another")
  if (partsGluedLines(source, shapeHandles)) {
    throw new Error("connector references must stay inside the moved closure")
  }
  let graph = source.packageGraph
  const root = readPartXml(graph, from)!
  const moved = locateNeighbours(root, shapeHandles)
  for (const drawing of moved) requireMovable(drawing, locateShapeTree(root))
  // All ids are asked for at once. Asking one by one would look at a destination that doesn't hold
  // the earlier drawings yet.
  renumber(moved, nextDrawingShapeIds(graph, to, moved.length))
  for (const drawing of moved) graph = relinkElement(graph, drawing, from, to)
  graph = changePartXml(graph, to, (slide) => {
    const tree = locateShapeTree(slide)
    // A prefix may be declared on an ancestor in the old slide, which doesn't come along, so this
    // has to happen before the drawings leave it.
    for (const drawing of moved) carryNamespaces(drawing, tree)
    insertBlock(tree, moved, beforeShapeHandle && locateDrawing(slide, beforeShapeHandle))
  })
  graph = changePartXml(graph, from, (slide) => {
    // Found anew by their handles, because this is another tree than the one whose drawings were
    // renumbered.
    for (const handle of shapeHandles) locateDrawing(slide, handle).remove()
    // Comes after the removal, so that it sees the slide without the drawings that have left.
    pruneTiming(slide)
  })
  return withPackage(source, graph)
}

function requireMovable(drawing: EditableElement, tree: EditableElement): void {
  if (drawing.parent !== tree) throw new Error("every moved shape must be a root direct child")
  const properties = drawing.elements.find(({ local }) => local.startsWith("nv"))
  if (properties?.find("nvPr", "ph")) throw new Error("placeholder drawings are not supported")
  // Searches the drawing as text and so finds the element at any depth and under any prefix.
  if (/<[^\s<>/]*\bAlternateContent\b/.test(drawing.toString())) {
    throw new Error("mc:AlternateContent is not supported")
  }
}

/** Lines stay glued to the shapes that come along. */
function renumber(drawings: readonly EditableElement[], ids: readonly string[]): void {
  const numbered = drawings.map((drawing) =>
    drawing.elements.find(({ local }) => local.startsWith("nv"))!
  )
  // Old ids lead to new ones by place. If 4 and 7 become 9 and 10, a connector that starts at 4
  // then starts at 9. The map is complete before any id is written, so the order of the drawings
  // doesn't matter.
  const fresh = new Map(
    numbered.map((properties, place) => [properties.child("cNvPr")!.get("id"), ids[place]!])
  )
  for (const properties of numbered) {
    const ends = ["stCxn", "endCxn"].map((end) => properties.find("cNvCxnSpPr", end))
    for (const element of [properties.child("cNvPr"), ...ends]) {
      // Nothing is found for an end that a drawing doesn't have, such as both ends of a plain
      // shape.
      const id = fresh.get(element?.get("id"))
      if (id !== undefined) element!.set("id", id)
    }
  }
}
