/*
 * Finds a drawing by its handle and replaces it in the model without altering any object in place.
 * The handle's part path picks the slide, layout or master, and a walk through the groups finds
 * the drawing. On the way back up, a level is copied only if something below it differs. A change
 * that returns its own argument therefore gives back the very same model, and callers can compare
 * by identity.
 */
import type { PartPath } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { sourceHandlesEqual } from "../../reading/origin/sourceHandlesEqual.ts"
import type { ShapeNode } from "../../reading/shapes/ShapeNode.ts"

/** Slides, layouts and masters: whatever has drawings. */
const drawingLists = ["slides", "slideLayouts", "slideMasters"] as const

type DrawingPart = PptxSourceModel[(typeof drawingLists)[number]][number]

export function findDrawingPart(
  source: PptxSourceModel,
  partPath: PartPath
): DrawingPart | undefined {
  for (const list of drawingLists) {
    const part = source[list].find((known) => known.partPath === partPath)
    if (part) return part
  }
  return undefined
}

/** Throws when two drawings answer to it: nobody could say which one is meant. */
export function findShapeNodeBySourceHandle(
  source: PptxSourceModel,
  handle: SourceHandle
): ShapeNode | undefined {
  const found = collect(findDrawingPart(source, handle.partPath)?.shapes ?? [], handle)
  if (found.length > 1) {
    throw new Error(
      `findShapeNodeBySourceHandle: more than one shape has the handle '${handle.nodeId}'`
    )
  }
  return found[0]
}

/**
 * A group that matches is still searched, so a group and a child with the same handle count as two
 * and the lookup above throws.
 */
const collect = (shapes: readonly ShapeNode[], handle: SourceHandle): ShapeNode[] =>
  shapes.flatMap((shape) => [
    ...(sourceHandlesEqual(shape.handle, handle) ? [shape] : []),
    ...(shape.kind === "group" ? collect(shape.children, handle) : [])
  ])

/** The model with that drawing changed, sharing all others. Null leaves the drawing out. */
export function changeShape(
  source: PptxSourceModel,
  handle: SourceHandle,
  change: (shape: ShapeNode) => ShapeNode | null
): PptxSourceModel {
  return changeDrawingPart(source, handle.partPath, (part) => {
    const shapes = changeIn(part.shapes, handle, change)
    return shapes === part.shapes ? part : { ...part, shapes }
  })
}

/**
 * The change says "nothing to do" by returning the part it was given. Only the first part with the
 * path is changed, and a path that none has leaves the model as it is.
 */
export function changeDrawingPart(
  source: PptxSourceModel,
  partPath: PartPath,
  change: <Part extends DrawingPart>(part: Part) => Part
): PptxSourceModel {
  for (const list of drawingLists) {
    const parts = source[list] as readonly DrawingPart[]
    const place = parts.findIndex((part) => part.partPath === partPath)
    if (place === -1) continue
    const changed = change(parts[place]!)
    return changed === parts[place] ? source : { ...source, [list]: parts.with(place, changed) }
  }
  return source
}

/**
 * Unlike collect, this doesn't look inside a group that itself matches, since the change decides
 * about the whole group.
 */
function changeIn(
  shapes: readonly ShapeNode[],
  handle: SourceHandle,
  change: (shape: ShapeNode) => ShapeNode | null
): readonly ShapeNode[] {
  let hasChanged = false
  const changed = shapes.flatMap((shape): ShapeNode[] => {
    let next: ShapeNode | null = shape
    if (sourceHandlesEqual(shape.handle, handle)) next = change(shape)
    else if (shape.kind === "group") {
      const children = changeIn(shape.children, handle, change)
      if (children !== shape.children) next = { ...shape, children }
    }
    // Null differs from the shape too, so a removal counts as a change: with b turned into null,
    // a, b, c becomes a, c. A group that loses its last child stays, with no children.
    hasChanged ||= next !== shape
    return next ? [next] : []
  })
  return hasChanged ? changed : shapes
}
