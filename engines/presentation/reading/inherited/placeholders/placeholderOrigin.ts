/*
 * Bundles an element with the layer and part it comes from and, for a placeholder, with its
 * counterparts on layout and master, which templatePlaceholderMatch looks up.
 */
import type { PartPath } from "../../../../office-files/index.ts"
import type { Placeholder, ShapeNode } from "../../shapes/ShapeNode.ts"
import type { ComputeContext, PlaceholderMatch, SourceLayer } from "../ComputeContext.ts"
import { templatePlaceholderMatch } from "./findPlaceholderMatch.ts"

export interface PlaceholderOrigin<Node extends ShapeNode> {
  readonly sourceLayer: SourceLayer
  readonly sourcePartPath: PartPath
  readonly sourceNode: Node
  readonly placeholder?: Placeholder
  /**
   * Absent for a placeholder of the master itself, and where neither layout nor master has a
   * counterpart.
   */
  readonly placeholderMatch?: PlaceholderMatch
}

/** Where an element comes from, and what it may inherit from. */
export function placeholderOrigin<Node extends ShapeNode & { readonly placeholder?: Placeholder }>(
  context: ComputeContext,
  sourceNode: Node,
  sourceLayer: SourceLayer,
  sourcePartPath: PartPath
): PlaceholderOrigin<Node> {
  const origin = { sourceLayer, sourcePartPath, sourceNode }
  const { placeholder } = sourceNode
  if (!placeholder) return origin
  const placeholderMatch = templatePlaceholderMatch(context, sourceNode, sourceLayer)
  // Spreading undefined adds nothing, so without a match the key is left out.
  return { ...origin, placeholder, ...(placeholderMatch && { placeholderMatch }) }
}
