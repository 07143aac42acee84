/*
 * Works out the frame from which an edit of a drawing starts. The handle leads to the drawing, and
 * its part leads to the layout and master from which a placeholder may inherit; inheritedTransform
 * gets both. A missing drawing or frame stays undefined, until requireEditableShapeTransform turns
 * it into an error for commands that need one.
 */
import { inheritedTransform } from "../../reading/computed/elements/computeAppearance.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { PlaceholderMatch } from "../../reading/inherited/ComputeContext.ts"
import { findByPartPath } from "../../reading/inherited/findByPartPath.ts"
import { templatePlaceholderMatch } from "../../reading/inherited/placeholders/findPlaceholderMatch.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import type { ShapeNode } from "../../reading/shapes/ShapeNode.ts"
import { findShapeNodeBySourceHandle } from "./findShape.ts"

/** Where a drawing lies in its part or group: its own frame, or that of the placeholder it inherits from. */
export function editableTransform(
  source: PptxSourceModel,
  handle: SourceHandle
): SourceTransform | undefined {
  const shape = findShapeNodeBySourceHandle(source, handle)
  return shape && inheritedTransform(shape, placeholderMatchOf(source, handle, shape))
}

/** What a placeholder of a slide or layout inherits from. */
export function placeholderMatchOf(
  { slides, slideLayouts, slideMasters }: PptxSourceModel,
  { partPath }: SourceHandle,
  shape: ShapeNode
): PlaceholderMatch | undefined {
  const slide = findByPartPath(slides, partPath)
  // A slide names its layout; any other path is tried as that of a layout itself. The path of a
  // master is neither, so its drawings get no match.
  const layout = findByPartPath(slideLayouts, slide?.layoutPartPath ?? partPath)
  if (!layout) return undefined
  const master = findByPartPath(slideMasters, layout.masterPartPath)
  const templates = { layout, ...(master && { master }) }
  return slide
    ? templatePlaceholderMatch({ ...templates, slideShapes: slide.shapes }, shape, "slide")
    : templatePlaceholderMatch(templates, shape, "layout")
}

export function requireEditableShapeTransform(
  source: PptxSourceModel,
  handle: SourceHandle,
  command: string
): SourceTransform {
  const transform = editableTransform(source, handle)
  // Covers both a handle that finds no drawing and a drawing for which no frame turns up. The
  // command's name begins the message, to tell which edit failed.
  if (!transform) {
    throw new Error(`${command}: shape handle does not reference an editable transform`)
  }
  return transform
}
