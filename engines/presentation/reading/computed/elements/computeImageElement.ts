/*
 * Computes a picture from its node: the origin is found first, as its placeholder match decides
 * what the appearance can inherit, and the image's relationship and effects are then resolved in
 * the same context.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputeContext, SourceLayer } from "../../inherited/ComputeContext.ts"
import { computeBlipEffects } from "../../inherited/paint/computeBlipEffects.ts"
import { placeholderOrigin } from "../../inherited/placeholders/placeholderOrigin.ts"
import { resolveBlipRelationship } from "../../inherited/relationships/resolveBlipRelationship.ts"
import type { SourceImage } from "../../shapes/ShapeNode.ts"
import type { ComputedImage } from "../ComputedView.ts"
import { computeAppearance } from "./computeAppearance.ts"

export function computeImageElement(
  context: ComputeContext,
  node: SourceImage,
  layer: SourceLayer,
  partPath: PartPath
): ComputedImage {
  const origin = placeholderOrigin(context, node, layer, partPath)
  // Crop and stretch are passed on as they stand. A tile counts in the tile mode alone; in another
  // mode it is left out, even if the node has one.
  const { blipEffects, blipFillMode, crop, stretch, tile } = node
  return withoutUndefined({
    ...origin,
    kind: "image" as const,
    relationship: resolveBlipRelationship(context, partPath, node),
    ...computeAppearance(context, node, origin.placeholderMatch, partPath),
    blipEffects: blipEffects && computeBlipEffects(context, blipEffects),
    crop,
    stretch,
    tile: blipFillMode === "tile" ? tile : undefined
  })
}
