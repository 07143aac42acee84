/*
 * Turns an element's effects, or those its style refers to in the theme, into resolved colours,
 * ratios and degrees. Both ways end in `computeEffects`, directly or through the style entry
 * resolver, so units are converted in one place. Radii and distances keep their unit.
 */
import { resolveColor, withoutUndefined } from "../../../../office-files/index.ts"
import type { EffectList, InnerShadow, OuterShadow, Reflection } from "../../paint/EffectList.ts"
import type { StyleReference } from "../../shapes/ShapeNode.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type {
  ComputedEffects,
  ComputedInnerShadow,
  ComputedOuterShadow,
  ComputedReflection
} from "../ComputedPaint.ts"
import { createStyleEntryResolver } from "./createStyleEntryResolver.ts"

/** An element's own effects, be it none, win over those of its style. */
export function computedEffectsProperty(
  context: ComputeContext,
  effects: EffectList | undefined,
  reference: StyleReference | undefined
): { readonly effects?: ComputedEffects } {
  // An empty effect list is still an object and so counts as the element's own: the style isn't
  // looked at then.
  if (effects) return { effects: computeEffects(context, effects) }
  const styled = reference && resolveEffectReference(context, reference)
  return styled ? { effects: styled } : {}
}

/** Indexes count from 1. */
export function resolveEffectReference(
  context: ComputeContext,
  reference: StyleReference
): ComputedEffects | undefined {
  // Index 1 reads entry 0. Index 0 reads entry -1, which is undefined, as is the result without a
  // theme.
  const effects = context.theme?.formatScheme?.effectStyles[reference.index - 1]
  return resolveEffects(context, effects, reference)
}

/**
 * Function declarations are hoisted, so `computeEffects` can be used here above its own place.
 */
const resolveEffects = createStyleEntryResolver(computeEffects)

/** An effect whose colour is unknown is left out. */
export function computeEffects(context: ComputeContext, effects: EffectList): ComputedEffects {
  const { outerShadow, innerShadow, glow, softEdge, reflection } = effects
  // `glowColor` is only set when there is a glow, which lets `glow.radius` be read below. A soft
  // edge has no colour to resolve and passes unchanged.
  const glowColor = glow && resolveColor(context, glow.color)
  return withoutUndefined({
    outerShadow: outerShadow && computeOuterShadow(context, outerShadow),
    innerShadow: innerShadow && computeInnerShadow(context, innerShadow),
    glow: glowColor && { radius: glow.radius, color: glowColor },
    softEdge,
    reflection: reflection && computeReflection(reflection)
  })
}

function computeInnerShadow(
  context: ComputeContext,
  { blurRadius, distance, direction, color: source }: InnerShadow
): ComputedInnerShadow | undefined {
  const color = resolveColor(context, source)
  // Sixty-thousandths of a degree become degrees: 2700000 / 60000 = 45.
  return color && { blurRadius, distance, direction: direction / 60000, color }
}

function computeOuterShadow(
  context: ComputeContext,
  shadow: OuterShadow
): ComputedOuterShadow | undefined {
  // Shares the fields and the colour check of an inner shadow; without a colour the whole outer
  // shadow is undefined too.
  const inner = computeInnerShadow(context, shadow)
  const { alignment, rotateWithShape } = shadow
  return inner && { ...inner, alignment, rotateWithShape, ...computeShadowTransform(shadow) }
}

type ShadowTransform = Pick<ComputedOuterShadow, "scaleX" | "scaleY" | "skewX" | "skewY">

export function computeShadowTransform({
  scaleX,
  scaleY,
  skewX,
  skewY
}: OuterShadow): ShadowTransform {
  // Compared with undefined rather than tested for truth, so a scale of 0 stays 0, and a missing
  // one doesn't turn into NaN. A scale of -100000 becomes -1.
  return withoutUndefined({
    scaleX: scaleX === undefined ? undefined : scaleX / 100000,
    scaleY: scaleY === undefined ? undefined : scaleY / 100000,
    skewX: skewX === undefined ? undefined : skewX / 60000,
    skewY: skewY === undefined ? undefined : skewY / 60000
  })
}

export function computeReflection(reflection: Reflection): ComputedReflection {
  // The spread comes first so that the converted fields replace the raw ones; radius, distance,
  // alignment and `rotateWithShape` stay as they were. An alpha of 50000 becomes 0.5, a direction
  // of 5400000 becomes 90.
  return {
    ...reflection,
    startAlpha: reflection.startAlpha / 100000,
    startPosition: reflection.startPosition / 100000,
    endAlpha: reflection.endAlpha / 100000,
    endPosition: reflection.endPosition / 100000,
    direction: reflection.direction / 60000,
    fadeDirection: reflection.fadeDirection / 60000,
    scaleX: reflection.scaleX / 100000,
    scaleY: reflection.scaleY / 100000,
    skewX: reflection.skewX / 60000,
    skewY: reflection.skewY / 60000
  }
}
