/*
 * Goes through the paragraphs of a text and pushes a warning for each raw element kept beside
 * them. The body stays as it is; what comes out is in `diagnostics`.
 */
import type { PartPath } from "../../../../office-files/index.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type { TextBody } from "../../../reading/text/TextBody.ts"
import { pushAdapterWarning, SKIPPED_WARNINGS } from "../adapterWarnings.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"

/** Names what stands in a text and isn't drawn, such as an equation. */
export function warnOfUndrawnText(
  body: TextBody | undefined,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath
): void {
  // A missing body, or a paragraph without such elements, adds nothing.
  for (const { rawSidecars = [] } of body?.paragraphs ?? []) {
    for (const { node } of rawSidecars) {
      const message = `Element '${node.name}' in a text is not drawn.`
      pushAdapterWarning(diagnostics, SKIPPED_WARNINGS.rawElement, message, slide, partPath)
    }
  }
}
