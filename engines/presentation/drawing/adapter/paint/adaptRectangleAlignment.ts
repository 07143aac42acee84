/*
 * Checks an alignment against the known ones and gives the caller's fallback, with a warning, when
 * it isn't among them. A missing alignment warns as well.
 */
import type { PartPath } from "../../../../office-files/index.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import {
  RECTANGLE_ALIGNMENTS,
  type RectangleAlignment
} from "../../../reading/paint/RectangleAlignment.ts"
import { OTHER_WARNINGS, pushAdapterWarning } from "../adapterWarnings.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"

export function adaptRectangleAlignment(
  alignment: string | undefined,
  fallback: RectangleAlignment,
  diagnostics: RendererAdapterDiagnostic[],
  slide: ComputedSlide,
  partPath: PartPath | undefined
): RectangleAlignment {
  // Taking the list's own entry gives the narrow type without a cast.
  const known = RECTANGLE_ALIGNMENTS.find((known) => known === alignment)
  if (known) return known
  const message = `Unsupported rectangle alignment '${alignment ?? ""}' was normalized to ${fallback}.`
  pushAdapterWarning(diagnostics, OTHER_WARNINGS.rectangleAlignment, message, slide, partPath)
  return fallback
}
