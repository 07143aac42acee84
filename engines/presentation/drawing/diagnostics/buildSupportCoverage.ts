/*
 * Counts, for each slide and for the deck, how many elements went in, how many came out, and what
 * was reported on the way. Elements are counted in the computed and the rendered slides, while the
 * other numbers come from diagnostics, sorted by their codes and severity. Slides are matched by
 * number. The totals are sums over the slides, except for the warnings, which are counted from the
 * full list.
 */
import type { ComputedSlide, ComputedView } from "../../reading/computed/ComputedView.ts"
import {
  FALLBACK_WARNINGS,
  SKIPPED_WARNINGS,
  UNRESOLVED_WARNINGS
} from "../adapter/adapterWarnings.ts"
import { flattenComputedElements } from "../adapter/flattenComputedElements.ts"
import type { RendererElement, RendererSlide } from "../model/RendererSlide.ts"
import type { NormalizedDiagnostic } from "./NormalizedDiagnostic.ts"

/** How much of a deck was drawn as its file says. */
export interface SupportCoverage {
  readonly overall: SupportCoverageCounts
  /**
   * One entry for each slide of the view, in its order, whether rendered or not.
   */
  readonly slides: readonly SlideSupportCoverage[]
}

export interface SlideSupportCoverage extends SupportCoverageCounts {
  readonly slideNumber: number
}

/** Elements inside groups and diagrams count too. */
export interface SupportCoverageCounts {
  readonly inputElements: number
  /** 0 for a slide that wasn't rendered. */
  readonly outputElements: number
  /**
   * This and the next two count diagnostics with matching codes, so an element reported twice
   * counts twice.
   */
  readonly skippedElements: number
  readonly unresolvedElements: number
  readonly fallbackElements: number
  /**
   * Only those of severity "warning". An error is not among them, though its code can still count
   * above.
   */
  readonly warnings: number
}

type RenderedSlide = Pick<RendererSlide, "slideNumber" | "elements">

export function buildSupportCoverage(
  view: ComputedView,
  renderedSlides: readonly RenderedSlide[],
  diagnostics: readonly NormalizedDiagnostic[]
): SupportCoverage {
  const rendered = new Map(renderedSlides.map((slide) => [slide.slideNumber, slide]))
  // Grouped once, so that each slide looks only through its own. The key undefined gathers those
  // of the whole deck, which no slide asks for.
  const bySlide = new Map<number | undefined, NormalizedDiagnostic[]>()
  for (const diagnostic of diagnostics) {
    const others = bySlide.get(diagnostic.slideNumber)
    if (others) others.push(diagnostic)
    else bySlide.set(diagnostic.slideNumber, [diagnostic])
  }
  // Goes by the view, not by what was rendered, so that slides left out of the drawing still show
  // their input.
  const slides = view.slides.map((slide) => ({
    slideNumber: slide.slideNumber,
    ...buildSlideSupportCoverage(
      slide,
      rendered.get(slide.slideNumber),
      bySlide.get(slide.slideNumber) ?? []
    )
  }))
  // Sums one count over the slides.
  const total = (count: keyof SupportCoverageCounts) =>
    slides.reduce((sum, slide) => sum + slide[count], 0)
  return {
    overall: {
      inputElements: total("inputElements"),
      outputElements: total("outputElements"),
      skippedElements: total("skippedElements"),
      unresolvedElements: total("unresolvedElements"),
      fallbackElements: total("fallbackElements"),
      // Those of the whole deck too, which belong to no slide.
      warnings: diagnostics.filter(isWarning).length
    },
    slides
  }
}

export function buildSlideSupportCoverage(
  slide: ComputedSlide,
  rendered: RenderedSlide | undefined,
  diagnostics: readonly NormalizedDiagnostic[]
): SupportCoverageCounts {
  // Filtered by slide here too, so the function also works when given the diagnostics of the whole
  // deck.
  const own = diagnostics.filter(({ slideNumber }) => slideNumber === slide.slideNumber)
  const count = (hasCode: (code: string) => boolean) =>
    own.filter(({ code }) => hasCode(code)).length
  return {
    inputElements: flattenComputedElements(slide.elements).length,
    outputElements: countRenderedElements(rendered?.elements ?? []),
    skippedElements: count(isSkippedDiagnosticCode),
    unresolvedElements: count(isUnresolvedDiagnosticCode),
    fallbackElements: count(isFallbackDiagnosticCode),
    warnings: own.filter(isWarning).length
  }
}

const isWarning = ({ severity }: NormalizedDiagnostic): boolean => severity === "warning"

/**
 * Tests for the values of a table of codes; its keys play no part. The set is built once for each
 * table, not at each test.
 */
const oneOf = (codes: Readonly<Record<string, string>>): ((code: string) => boolean) => {
  const known = new Set(Object.values(codes))
  return (code) => known.has(code)
}

/**
 * These three are made while the module loads, so oneOf, being a const, has to stand above them.
 */
export const isFallbackDiagnosticCode = oneOf(FALLBACK_WARNINGS)
const isSkippedDiagnosticCode = oneOf(SKIPPED_WARNINGS)
const isUnresolvedDiagnosticCode = oneOf(UNRESOLVED_WARNINGS)

/**
 * A group counts as one and its children on top: a group of two shapes gives 3.
 */
function countRenderedElements(elements: readonly RendererElement[]): number {
  return elements.reduce(
    (count, element) =>
      count + 1 + (element.type === "group" ? countRenderedElements(element.children) : 0),
    0
  )
}
