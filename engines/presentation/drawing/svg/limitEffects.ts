/*
 * Keeps the cost of a slide's effects within a budget counted in pixels. A first pass adds up what
 * all elements would cost, and only if that is too much does a second one walk through them and
 * take effects away where the remaining room doesn't suffice. Both measure elements in their real
 * size, placing children in their groups as the drawing does. Input objects are never changed:
 * elements that lose something are copied.
 */
import { withoutUndefined } from "../../../office-files/index.ts"
import { emuToPixels } from "../markup/emuToPixels.ts"
import { frameSize } from "../markup/frameSize.ts"
import type { RendererBlipEffects, RendererEffects } from "../model/RendererPaint.ts"
import type { RendererElement, RendererGroup } from "../model/RendererSlide.ts"
import type { RendererParagraph, RendererRun } from "../model/RendererText.ts"
import { placeGroupChild } from "./elements/renderGroup.ts"

/**
 * Of a slide, all its effects together: some twelve as large as the slide. Whoever draws them needs a part of a second
 * for each of those, and a small file could ask for a thousand.
 */
const MOST_PIXELS = 6_000_000

/** The same elements without the effects that are too much; small ones stay. */
export function limitEffects(elements: readonly RendererElement[]): readonly RendererElement[] {
  if (sumOf(elements, 1) <= MOST_PIXELS) return elements
  // Shared by the whole walk, so order matters: earlier elements come before later ones, and a
  // group before its children. What doesn't fit uses up nothing. Costs of 5, 2 and 0.5 million
  // leave 1 million after the first, strip the second, and still let the third keep its effects.
  let room = MOST_PIXELS
  /** `placed` is the same element in its real size. */
  const limit = (
    element: RendererElement,
    placed: RendererElement,
    times: number
  ): RendererElement => {
    const own = ownPixels(placed) * times
    const fits = own <= room
    if (fits) room -= own
    const kept = fits ? element : withoutEffects(element)
    // The result is built from `element`, while `placed` serves for measuring only. Children must
    // keep their original frames, because renderGroup places them itself and would otherwise scale
    // them twice.
    if (kept.type !== "group" || placed.type !== "group") return kept
    // Counted from `kept`: a group that has just lost its shadow draws its children once, so they
    // cost less.
    const inside = times * copiesOf(kept)
    const children = kept.children.map((child) =>
      limit(child, placeGroupChild(child, placed), inside)
    )
    return { ...kept, children }
  }
  return elements.map((element) => limit(element, element, 1))
}

/**
 * `times` multiplies on the way down: children of a group with shadow and reflection count three
 * times, and six times if that group lies in another with a shadow.
 */
function sumOf(elements: readonly RendererElement[], times: number): number {
  let sum = 0
  for (const element of elements) {
    sum += ownPixels(element) * times
    if (element.type !== "group") continue
    const children = element.children.map((child) => placeGroupChild(child, element))
    sum += sumOf(children, times * copiesOf(element))
  }
  return sum
}

/** How often children are drawn: a shadow is a copy of all that throws it. */
function copiesOf({ effects }: RendererGroup): number {
  return 1 + (effects?.outerShadow ? 1 : 0) + (effects?.reflection ? 1 : 0)
}

function ownPixels(element: RendererElement): number {
  // With a cost of zero these always fit, so limitEffects leaves them as they are.
  if (element.type === "table" || element.type === "chart") return 0
  const { effects, transform } = element
  let count = effects ? Object.keys(effects).length : 0
  if (element.type === "image" && changesPixels(element.blipEffects)) count++
  if (element.type === "shape") {
    // A background fill costs as much as one effect, which is why withoutEffects takes it away
    // too.
    if (element.fill.type === "background") count++
    if (hasTextEffects(element)) count++
  }
  if (count === 0) return 0
  const { width, height } = frameSize(transform)
  const reach = effects ? reachOf(effects) : 0
  // The reach is added on both sides: one effect reaching 10 pixels around a box of 200 by 100
  // costs 220 * 120 = 26,400.
  return count * (width + 2 * reach) * (height + 2 * reach)
}

/** Paleness alone takes no filter. */
function changesPixels(effects: RendererBlipEffects | undefined): boolean {
  if (!effects) return false
  const { grayscale, biLevel, blur, lum, duotone, clrChange } = effects
  return [grayscale, biLevel, blur, lum, duotone, clrChange].some(Boolean)
}

function reachOf({
  outerShadow,
  innerShadow,
  glow,
  softEdge,
  reflection
}: RendererEffects): number {
  const radii = [
    outerShadow?.blurRadius,
    innerShadow?.blurRadius,
    glow?.radius,
    softEdge?.radius,
    reflection?.blurRadius
  ]
  // A missing radius counts as 0, since a single undefined would turn the maximum into NaN.
  return emuToPixels(Math.max(...radii.map((radius = 0) => radius)))
}

type RendererShape = Extract<RendererElement, { readonly type: "shape" }>

function hasTextEffects({ textBody }: RendererShape): boolean {
  return (
    textBody?.paragraphs.some(({ runs }) => runs.some(({ properties }) => properties.effects)) ??
    false
  )
}

const PLAIN: RendererBlipEffects = {
  grayscale: false,
  biLevel: null,
  blur: null,
  lum: null,
  duotone: null,
  clrChange: null
}

function withoutEffects(element: RendererElement): RendererElement {
  if (element.type === "image") {
    // Paleness is carried over, as it isn't counted as a cost.
    const { alphaModFix } = element.blipEffects ?? {}
    return { ...element, effects: null, blipEffects: withoutUndefined({ ...PLAIN, alphaModFix }) }
  }
  // Children of a group are untouched here; limit goes on to judge each by itself.
  if (element.type !== "shape") return { ...element, effects: null } as RendererElement
  const { textBody, fill } = element
  return {
    ...element,
    effects: null,
    fill: fill.type === "background" ? { type: "none" } : fill,
    ...(textBody && {
      textBody: { ...textBody, paragraphs: textBody.paragraphs.map(withPlainRuns) }
    })
  }
}

function withPlainRuns(paragraph: RendererParagraph): RendererParagraph {
  return { ...paragraph, runs: paragraph.runs.map(withPlainLetters) }
}

function withPlainLetters(run: RendererRun): RendererRun {
  // Takes the key out of a copy, so the run that was passed in still has its effects.
  const { effects: _, ...properties } = run.properties
  return { ...run, properties }
}
