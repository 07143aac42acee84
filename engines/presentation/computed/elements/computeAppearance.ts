/*
 * Works out the transform, geometry, fill, outline and effects of a shape or picture. What the
 * node says, directly or by its style references, is laid over what the matched layout node says,
 * and that over the master's. Computed templates are remembered at module level, so callers share
 * these objects and must not change them. Frames take only a transform from this chain, by a
 * separate search that stops at the nearest one.
 */
import { createChainMemo } from "../../createChainMemo.ts"
import type { PartPath } from "../../package/PackageGraph.ts"
import type { SourceTransform } from "../../paint/SourceTransform.ts"
import type { ShapeNode, SourceGeometry, SourceImage, SourceShape } from "../../source/ShapeNode.ts"
import { type MaybeUndefined, withoutUndefined } from "../../withoutUndefined.ts"
import type { ComputedEffects, ComputedFill, ComputedOutline } from "../ComputedPaint.ts"
import type { ComputeContext, PlaceholderMatch } from "../ComputedView.ts"
import { computedEffectsProperty } from "../paint/computeEffects.ts"
import { computeFill } from "../paint/computeFill.ts"
import { computedOutlineProperty, mergeComputedOutline } from "../paint/computeOutline.ts"
import { resolveFillReference } from "../paint/resolveFillReference.ts"

export interface Appearance {
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  readonly fill?: ComputedFill
  readonly outline?: ComputedOutline
  readonly effects?: ComputedEffects
}

/** How a shape or picture looks. A placeholder takes what it doesn't say from those that it matches. */
export function computeAppearance(
  context: ComputeContext,
  node: SourceShape | SourceImage,
  match: PlaceholderMatch | undefined,
  partPath: PartPath
): MaybeUndefined<Appearance> {
  const own = computeOwnAppearance(context, node, partPath)
  if (!match) return own
  // Undefined entries must go first, because the spread in `layOver` would let them wipe out
  // inherited values.
  let appearance: Appearance = withoutUndefined(own)
  for (const template of [match.layoutNode, match.masterNode]) {
    if (template?.kind !== "shape" && template?.kind !== "image") continue
    // The loop goes outwards, so the appearance so far is the nearer one: a red fill on the layout
    // hides a blue one on the master, and a fill of the node hides both.
    appearance = layOver(computeTemplateAppearance(context, template, partPath), appearance)
  }
  return appearance
}

/** All slides have the same few placeholders to inherit from. */
const rememberedAppearances = createChainMemo((): { appearance?: Appearance } => ({}))
/**
 * One shared object, so contexts without a theme give the memo the same key each time.
 */
const NO_THEME = {}

function computeTemplateAppearance(
  context: ComputeContext,
  template: SourceShape | SourceImage,
  partPath: PartPath
): Appearance {
  const { colorMap, theme = NO_THEME, source } = context
  // Colours and theme entries depend on the context, so the template alone would not do as a key.
  const remembered = rememberedAppearances([template, colorMap, theme, source.packageGraph])
  if (!remembered.appearance) {
    // The group around the shape that inherits is none of the template's.
    const { groupFill: _, ...templateContext } = context
    // References in a template belong to the part that it stands in, so its own path goes before
    // the caller's.
    const templatePartPath = template.handle?.partPath ?? partPath
    remembered.appearance = withoutUndefined(
      computeOwnAppearance(templateContext, template, templatePartPath)
    )
  }
  return remembered.appearance
}

function layOver(base: Appearance, nearer: Appearance): Appearance {
  // The outline is the one property that is merged with the inherited one; the others replace it
  // whole.
  const outline = nearer.outline ? mergeComputedOutline(base.outline, nearer.outline) : base.outline
  return { ...base, ...nearer, ...(outline && { outline }) }
}

function computeOwnAppearance(
  context: ComputeContext,
  node: SourceShape | SourceImage,
  partPath: PartPath
): MaybeUndefined<Appearance> {
  const { transform, geometry, style } = node
  // A direct fill goes before the style's reference, which is looked at only without one.
  return {
    transform,
    geometry,
    fill: node.fill
      ? computeFill(context, node.fill, partPath)
      : style?.fillRef && resolveFillReference(context, style.fillRef),
    outline: computedOutlineProperty(context, node.outline, style?.lineRef, partPath).outline,
    effects: computedEffectsProperty(context, node.effects, style?.effectRef).effects
  }
}

/** For frames, which have nothing else to inherit. */
export function inheritedTransform(
  node: ShapeNode,
  match: PlaceholderMatch | undefined
): SourceTransform | undefined {
  for (const candidate of [node, match?.layoutNode, match?.masterNode])
    if (candidate && "transform" in candidate && candidate.transform) return candidate.transform
  return undefined
}
