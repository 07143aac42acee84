import type { PartPath } from "../../../../office-files/index.ts"
import type { ComputeContext, ComputedRelationship } from "../ComputeContext.ts"
import { findComputedRelationship } from "./resolveComputedRelationships.ts"

/** What names a picture: that of an image, or of a fill. */
export interface Blip {
  readonly blipRelationshipId?: string
  readonly svgBlipRelationshipId?: string
}

/** A picture that is there as SVG too is sharp at any size, so that one wins. */
export function resolveBlipRelationship(
  { source }: Pick<ComputeContext, "source">,
  partPath: PartPath,
  { blipRelationshipId, svgBlipRelationshipId }: Blip
): ComputedRelationship | undefined {
  const find = (id: string | undefined) =>
    id === undefined ? undefined : findComputedRelationship(source, partPath, "image", id)
  const svg = find(svgBlipRelationshipId)
  return svg?.media ? svg : (find(blipRelationshipId) ?? svg)
}
