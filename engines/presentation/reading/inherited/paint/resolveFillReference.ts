/*
 * Turns a shape style's numbered fill reference into a computed fill, by picking the theme entry
 * it counts to and colouring that through one resolver that the whole module shares.
 */
import type { StyleReference } from "../../shapes/ShapeNode.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type { ComputedFill } from "../ComputedPaint.ts"
import { computeFill } from "./computeFill.ts"
import { createStyleEntryResolver } from "./createStyleEntryResolver.ts"

/** Indexes count from 1, and those of the theme's background fills from 1001. */
export function resolveFillReference(
  context: ComputeContext,
  reference: StyleReference
): ComputedFill | undefined {
  const { index } = reference
  const formats = context.theme?.formatScheme
  // Indexes 0 and 1000 both lead to position -1, so they find no entry and give undefined.
  const fill =
    index >= 1000 ? formats?.backgroundFillStyles[index - 1001] : formats?.fillStyles[index - 1]
  return resolveFill(context, fill, reference)
}

const resolveFill = createStyleEntryResolver(computeFill)
