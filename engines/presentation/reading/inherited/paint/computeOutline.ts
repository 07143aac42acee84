/*
 * Computes an element's line and lays it over the line that its style refers to in the theme. Both
 * go through `computeOutline`, so the merge sees two values of the same shape.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { SourceLine } from "../../paint/SourceLine.ts"
import type { StyleReference } from "../../shapes/ShapeNode.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type { ComputedOutline } from "../ComputedPaint.ts"
import { computeFill } from "./computeFill.ts"
import { createStyleEntryResolver } from "./createStyleEntryResolver.ts"

/** The element's own line over that of its style. */
export function computedOutlineProperty(
  context: ComputeContext,
  line: SourceLine | undefined,
  reference: StyleReference | undefined,
  partPath: PartPath
): { readonly outline?: ComputedOutline } {
  // Resolved even when the element has a line of its own, as that line may set only some fields.
  const styled = reference && resolveLineReference(context, reference)
  const outline = line
    ? mergeComputedOutline(styled, computeOutline(context, line, partPath))
    : styled
  return outline ? { outline } : {}
}

export function computeOutline(
  context: ComputeContext,
  line: SourceLine,
  partPath: PartPath
): ComputedOutline {
  // An undefined width or fill must not stay as a key here, or the spread in
  // `mergeComputedOutline` would overwrite the style's value with it.
  return withoutUndefined({
    source: line,
    width: line.width,
    fill: line.fill && computeFill(context, line.fill, partPath)
  })
}

/** Each field of the nearer line wins where it has one. */
export function mergeComputedOutline(
  base: ComputedOutline | undefined,
  nearer: ComputedOutline
): ComputedOutline {
  if (!base) return nearer
  // The sources are merged field by field as well, because dashes and line ends are read from
  // there. An own line with only a fill keeps the style's width and dashes.
  return { ...base, ...nearer, source: { ...base.source, ...nearer.source } }
}

/** Indexes count from 1. */
export function resolveLineReference(
  context: ComputeContext,
  reference: StyleReference
): ComputedOutline | undefined {
  // Index 1 reads entry 0; index 0 or a missing theme gives undefined.
  const line = context.theme?.formatScheme?.lineStyles[reference.index - 1]
  return resolveLine(context, line, reference)
}

const resolveLine = createStyleEntryResolver(computeOutline)
