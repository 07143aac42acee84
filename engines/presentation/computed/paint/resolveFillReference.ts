/*
 * Looks up a theme fill by the index of a style reference and computes it with the reference's
 * colour as the placeholder colour.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import type { StyleReference } from "../../source/ShapeNode.ts"
import type { ComputedFill } from "../ComputedPaint.ts"
import type { ComputeContext } from "../ComputedView.ts"
import { computeFill } from "./computeFill.ts"
import { withPlaceholderColor } from "./withPlaceholderColor.ts"

/** Indexes count from 1, and those of the theme's background fills from 1001. */
export function resolveFillReference(
  context: ComputeContext,
  { index, color }: StyleReference,
  partPath: PartPath
): ComputedFill | undefined {
  const { theme } = context
  const formats = theme?.formatScheme
  // Index 2 reads `fillStyles[1]`, and 1002 reads `backgroundFillStyles[1]`. Indexes 0 and 1000
  // both lead to position -1, which holds nothing, so they give no fill.
  const fill =
    index >= 1000 ? formats?.backgroundFillStyles[index - 1001] : formats?.fillStyles[index - 1]
  return fill && computeFill(withPlaceholderColor(context, color), fill, theme?.partPath ?? partPath)
}
