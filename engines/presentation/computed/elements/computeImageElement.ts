/*
 * Puts together a picture element from its placeholder origin, its image relationship and its
 * appearance; the origin has to come first, because its placeholder match is what
 * `computeAppearance` inherits from.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import type { SourceImage } from "../../source/ShapeNode.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import type { ComputeContext, ComputedImage, SourceLayer } from "../ComputedView.ts"
import { computeBlipEffects } from "../paint/computeBlipEffects.ts"
import { placeholderOrigin } from "../placeholders/placeholderOrigin.ts"
import { resolveBlipRelationship } from "../relationships/resolveBlipRelationship.ts"
import { computeAppearance } from "./computeAppearance.ts"

export function computeImageElement(
  context: ComputeContext,
  node: SourceImage,
  layer: SourceLayer,
  partPath: PartPath
): ComputedImage {
  const origin = placeholderOrigin(context, node, layer, partPath)
  const { blipEffects, blipFillMode, crop, stretch, tile } = node
  // Keys without a value are dropped at the end. Tile settings stay only in tile mode, so a
  // stretched picture loses them even if the node has some.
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
