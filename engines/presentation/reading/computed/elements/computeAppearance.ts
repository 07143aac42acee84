/*
 * Works out the transform, geometry, fill, outline and effects of a shape or picture. Its own
 * values are computed first, then the matching layout and master placeholders are laid beneath
 * them, nearest first. What a template gives is remembered, as it is the same for each shape that
 * inherits from it. Frames take a shorter way and inherit a transform alone.
 */
import {
  createChainMemo,
  localName,
  type MaybeUndefined,
  type PartPath,
  withoutUndefined
} from "../../../../office-files/index.ts"
import type { ComputeContext, PlaceholderMatch } from "../../inherited/ComputeContext.ts"
import type {
  ComputedEffects,
  ComputedFill,
  ComputedOutline
} from "../../inherited/ComputedPaint.ts"
import { computedEffectsProperty } from "../../inherited/paint/computeEffects.ts"
import { computeFill } from "../../inherited/paint/computeFill.ts"
import {
  computedOutlineProperty,
  mergeComputedOutline
} from "../../inherited/paint/computeOutline.ts"
import { resolveFillReference } from "../../inherited/paint/resolveFillReference.ts"
import type { SourceFill } from "../../paint/SourceFill.ts"
import type { SourceTransform } from "../../paint/SourceTransform.ts"
import type { ShapeNode, SourceGeometry, SourceImage, SourceShape } from "../../shapes/ShapeNode.ts"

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
  // Properties that are undefined must go before the merge: spread over a template's, they would
  // wipe out what it gives.
  let appearance: Appearance = withoutUndefined(own)
  // The layout comes before the master, since each round puts its template under all that was
  // gathered. A fill on both is thus taken from the layout, and the master's shows where neither
  // the node nor the layout has one.
  for (const template of [match.layoutNode, match.masterNode]) {
    if (template?.kind !== "shape" && template?.kind !== "image") continue
    appearance = layOver(computeTemplateAppearance(context, template, partPath), appearance)
  }
  return appearance
}

/** All slides have the same few placeholders to inherit from. */
const rememberedAppearances = createChainMemo((): { appearance?: Appearance } => ({}))
/**
 * One shared object, so that contexts without a theme have the same key in the memo.
 */
const NO_THEME = {}

function computeTemplateAppearance(
  context: ComputeContext,
  template: SourceShape | SourceImage,
  partPath: PartPath
): Appearance {
  const { colorMap, theme = NO_THEME, source } = context
  // What the result depends on has to be in this key: another colour map or theme gives the same
  // template other colours.
  const remembered = rememberedAppearances([template, colorMap, theme, source.packageGraph])
  if (!remembered.appearance) {
    // The group around the shape that inherits is none of the template's.
    const { groupFill: _, ...templateContext } = context
    // The template's paint is computed against the part that it stands in, where its handle names
    // one, and not against that of the inheriting shape.
    const templatePartPath = template.handle?.partPath ?? partPath
    remembered.appearance = withoutUndefined(
      computeOwnAppearance(templateContext, template, templatePartPath)
    )
  }
  return remembered.appearance
}

function layOver(base: Appearance, nearer: Appearance): Appearance {
  // An outline is merged with the one beneath it, while any other property of the nearer
  // appearance replaces the base's as a whole.
  const outline = nearer.outline ? mergeComputedOutline(base.outline, nearer.outline) : base.outline
  return { ...base, ...nearer, ...(outline && { outline }) }
}

function computeOwnAppearance(
  context: ComputeContext,
  node: SourceShape | SourceImage,
  partPath: PartPath
): MaybeUndefined<Appearance> {
  const { transform, geometry, style } = node
  return {
    transform,
    geometry,
    fill: computeOwnFill(context, node, partPath),
    outline: computedOutlineProperty(context, node.outline, style?.lineRef, partPath).outline,
    effects: computedEffectsProperty(context, node.effects, style?.effectRef).effects
  }
}

function computeOwnFill(
  context: ComputeContext,
  { fill, style }: SourceShape | SourceImage,
  partPath: PartPath
): ComputedFill | undefined {
  const reference = style?.fillRef
  // The node's own fill goes before its style's. A gradient without stops gives way if there is a
  // fillRef to take over; otherwise it is computed like any other fill.
  if (fill && !(reference && isEmptyGradient(fill))) return computeFill(context, fill, partPath)
  return reference && resolveFillReference(context, reference)
}

/** One without stops leaves the fill to the style. */
function isEmptyGradient(fill: SourceFill): boolean {
  return fill.kind === "raw" && localName(fill.raw.node.name) === "gradFill"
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
