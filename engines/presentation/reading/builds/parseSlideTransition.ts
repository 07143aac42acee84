/*
 * Reads a slide's transition: its effect, its length and what moves the slide on. A transition
 * directly in the slide is preferred to those in "AlternateContent". Either way the effect is
 * settled first, and `readTimedTransition` then adds the timing from the same element.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  getNamespacedAttr,
  isTrue,
  numericAttr,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseEffect } from "./parseEffect.ts"
import { requiresOnlyUnderstood } from "./requiresOnlyUnderstood.ts"
import type { SlideTransition, TransitionEffect } from "./SlideTransition.ts"
import { milliseconds } from "./timeNodes.ts"

/** How a slide enters the screen, and when it leaves by itself. */
export function parseSlideTransition(slide: XmlNode): SlideTransition | undefined {
  const transition = getChild(slide, "transition")
  if (transition !== undefined) return readTransition(transition)
  for (const element of getChildArray(slide, "AlternateContent")) {
    const alternate = parseAlternateTransition(element)
    if (alternate) return alternate
  }
  return undefined
}

export function parseAlternateTransition(element: XmlNode): SlideTransition | undefined {
  for (const choice of getChildArray(element, "Choice")) {
    const transition = getChild(choice, "transition")
    if (transition === undefined || !requiresOnlyUnderstood(choice, element)) continue
    // An effect without a reader doesn't become a fade here: the next Choice gets its turn, and
    // after the last the Fallback, which may name a better substitute.
    const effect = parseEffect(transition)
    if (effect) return readTimedTransition(transition, effect)
  }
  const fallback = getChild(getChild(element, "Fallback"), "transition")
  return fallback === undefined ? undefined : readTransition(fallback)
}

/** Newer effects bring a fade as their fallback, so one that comes without any fades too. */
function readTransition(transition: XmlNode): SlideTransition {
  const effect = parseEffect(transition) ?? { kind: "fade", throughBlack: false }
  return readTimedTransition(transition, effect)
}

export function readTimedTransition(
  transition: XmlNode,
  effect: TransitionEffect
): SlideTransition {
  // A missing "advClick" means that a click moves on, so only a value that is present and not true
  // turns it off.
  const advanceOnClick = getAttr(transition, "advClick")
  // A time of 0 is kept; a negative one counts as none.
  const advanceAfterMs = numericAttr(transition, "advTm")
  return withoutUndefined({
    ...effect,
    durationMs: readDurationMs(transition),
    advanceOnClick: advanceOnClick === undefined || isTrue(advanceOnClick),
    advanceAfterMs: advanceAfterMs !== undefined && advanceAfterMs >= 0 ? advanceAfterMs : undefined
  }) as SlideTransition
}

const SPEEDS_MS: ReadonlyMap<string | undefined, number> = new Map([
  ["slow", 1000],
  ["med", 750]
])
/**
 * Also for a missing or unknown speed, since "fast" has no entry in the map.
 */
const FAST_MS = 500

/** Newer files write the exact length beside the speed. */
function readDurationMs(transition: XmlNode): number {
  // With `spd="slow"` and an exact length of 2500 the result is 2500, not 1000.
  return (
    milliseconds(getNamespacedAttr(transition, "dur")) ??
    SPEEDS_MS.get(getAttr(transition, "spd")) ??
    FAST_MS
  )
}
