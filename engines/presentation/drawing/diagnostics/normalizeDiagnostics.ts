/*
 * Brings diagnostics from reading, from diagrams, from the adapter and from the renderer into one
 * shape, told apart by `source`. Each function maps its own kind of input and keeps its order, so
 * callers can join the results into one list.
 */
import { withoutUndefined } from "../../../office-files/index.ts"
import type { ComputedView } from "../../reading/computed/ComputedView.ts"
import type { SourceDiagnostic } from "../../reading/origin/SourceDiagnostic.ts"
import { flattenComputedElements } from "../adapter/flattenComputedElements.ts"
import type { RendererAdapterDiagnostic } from "../adapter/RendererAdapterDiagnostic.ts"
import type { RendererWarning } from "../fonts/WarningLogger.ts"
import type { NormalizedDiagnostic } from "./NormalizedDiagnostic.ts"

export function normalizeDocumentDiagnostics(
  diagnostics: readonly SourceDiagnostic[]
): NormalizedDiagnostic[] {
  // A diagnostic without a handle has no part path either; both pass through `withoutUndefined`.
  return diagnostics.map(({ severity, code, message, handle }) =>
    withoutUndefined({
      source: "document" as const,
      severity,
      code,
      message,
      sourcePartPath: handle?.partPath,
      handle
    })
  )
}

export function collectSmartArtComputedViewDiagnostics({
  slides
}: ComputedView): NormalizedDiagnostic[] {
  // The drawing's diagnostics get the number of the slide around them. Other elements, and
  // diagrams without a drawing, add nothing.
  return slides.flatMap(({ slideNumber, elements }) =>
    flattenComputedElements(elements).flatMap((element) =>
      element.kind === "smartArt"
        ? (element.diagramDrawing?.diagnostics ?? []).map(
            ({ severity, code, message, sourcePartPath }) => ({
              source: "computed-view" as const,
              severity,
              code,
              message,
              slideNumber,
              sourcePartPath
            })
          )
        : []
    )
  )
}

export function normalizeRendererAdapterDiagnostics(
  diagnostics: readonly RendererAdapterDiagnostic[]
): NormalizedDiagnostic[] {
  // The spread comes last, so a field of the same name in the diagnostic would win over `source`.
  return diagnostics.map((diagnostic) => ({ source: "renderer-adapter", ...diagnostic }))
}

export function normalizeRendererWarningDiagnostics(
  warnings: readonly RendererWarning[]
): NormalizedDiagnostic[] {
  // The prefix keeps these codes apart from those of other sources: "font.notFound" becomes
  // "renderer.font.notFound". A warning without a context has no slide number.
  return warnings.map(({ feature, message, context }) =>
    withoutUndefined({
      source: "renderer" as const,
      // A text that runs out of its box is the one thing that everybody sees.
      severity: feature === "text.overflow" ? ("error" as const) : ("warning" as const),
      code: `renderer.${feature}`,
      message,
      slideNumber: context?.slideNumber,
      context
    })
  )
}
