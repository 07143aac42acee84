/*
 * Turns a node of a shape tree into its computed element. computeElement picks a function by the
 * node's kind, and groups call it again for their children, so a whole tree is computed from its
 * top nodes down. The context changes on the way where a group has a fill to hand on, while layer
 * and part path stay the same throughout.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputeContext, SourceLayer } from "../../inherited/ComputeContext.ts"
import { computedEffectsProperty } from "../../inherited/paint/computeEffects.ts"
import { computeFill } from "../../inherited/paint/computeFill.ts"
import { computedOutlineProperty } from "../../inherited/paint/computeOutline.ts"
import { placeholderOrigin } from "../../inherited/placeholders/placeholderOrigin.ts"
import type {
  ShapeNode,
  SourceConnector,
  SourceGroup,
  SourceRawNode,
  SourceTable
} from "../../shapes/ShapeNode.ts"
import { computeTable } from "../../tables/computeTable.ts"
import type {
  ComputedConnector,
  ComputedElement,
  ComputedGroup,
  ComputedImage,
  ComputedRawElement,
  ComputedTableElement
} from "../ComputedView.ts"
import { computeSmartArtElement } from "../diagrams/computeSmartArtElement.ts"
import { inheritedTransform } from "./computeAppearance.ts"
import { computeChartElement } from "./computeChartElement.ts"
import { computeImageElement } from "./computeImageElement.ts"
import { computeShapeElement } from "./computeShapeElement.ts"
import { embeddedObjectPicture, legacyObjectPicture } from "./embeddedObjectPicture.ts"

/** `partPath` is the part whose shape tree holds the node. */
export function computeElement(
  context: ComputeContext,
  node: ShapeNode,
  layer: SourceLayer,
  partPath: PartPath
): ComputedElement {
  switch (node.kind) {
    case "shape":
      return computeShapeElement(context, node, layer, partPath)
    case "connector":
      return computeConnectorElement(context, node, layer, partPath)
    case "group":
      return computeGroupElement(context, node, layer, partPath)
    case "image":
      return computeImageElement(context, node, layer, partPath)
    case "table":
      return computeTableElement(context, node, layer, partPath)
    case "chart":
      return computeChartElement(context, node, layer, partPath)
    case "smartArt":
      return computeSmartArtElement(context, node, layer, partPath)
    // Raw nodes leave the switch for the return below it.
    case "raw":
  }
  return computeRawElement(context, node, layer, partPath)
}

export function computeConnectorElement(
  context: ComputeContext,
  node: SourceConnector,
  layer: SourceLayer,
  partPath: PartPath
): ComputedConnector {
  // A connector looks for no placeholder: line and effects come from the node itself and from the
  // references of its style.
  const { transform, geometry, outline, effects, style } = node
  return withoutUndefined({
    kind: "connector" as const,
    sourceLayer: layer,
    sourcePartPath: partPath,
    sourceNode: node,
    transform,
    geometry,
    ...computedOutlineProperty(context, outline, style?.lineRef, partPath),
    ...computedEffectsProperty(context, effects, style?.effectRef)
  })
}

export function computeGroupElement(
  context: ComputeContext,
  node: SourceGroup,
  layer: SourceLayer,
  partPath: PartPath
): ComputedGroup {
  const { transform, childTransform, effects } = node
  const fill = node.fill && computeFill(context, node.fill, partPath)
  // Children may take their fill from the group, so they get a context of their own. The group's
  // fill itself is computed in the outer context. A group without a fill hands the context on as
  // it is, so its children still see the fill of a group further out.
  const childContext = fill ? { ...context, groupFill: fill } : context
  return withoutUndefined({
    kind: "group" as const,
    sourceLayer: layer,
    sourcePartPath: partPath,
    sourceNode: node,
    transform,
    childTransform,
    fill,
    ...computedEffectsProperty(context, effects, undefined),
    children: node.children.map((child) => computeElement(childContext, child, layer, partPath))
  })
}

export function computeTableElement(
  context: ComputeContext,
  node: SourceTable,
  layer: SourceLayer,
  partPath: PartPath
): ComputedTableElement {
  // The origin comes first because its placeholder match tells where a frame without a transform
  // can inherit one.
  const origin = placeholderOrigin(context, node, layer, partPath)
  return withoutUndefined({
    kind: "table" as const,
    ...origin,
    transform: inheritedTransform(node, origin.placeholderMatch),
    table: computeTable(context, node.table, partPath)
  })
}

function computeRawElement(
  context: ComputeContext,
  node: SourceRawNode,
  layer: SourceLayer,
  partPath: PartPath
): ComputedRawElement | ComputedImage {
  // An embedded object that has a picture is shown as an image, and thus the result can be of
  // another kind than the node.
  const picture = embeddedObjectPicture(node, partPath)
  if (picture) {
    const image = computeImageElement(context, picture, layer, partPath)
    // The picture's own relationship goes first; the legacy one is looked up when that is missing.
    // If both are, the property is dropped again below.
    const relationship = image.relationship ?? legacyObjectPicture(context.source, node, partPath)
    return withoutUndefined({ ...image, relationship })
  }
  // What is left keeps its origin and no look, so that the node still has an element in its place.
  return withoutUndefined({
    kind: "raw" as const,
    ...placeholderOrigin(context, node, layer, partPath)
  })
}
