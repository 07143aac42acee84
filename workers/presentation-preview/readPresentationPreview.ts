import { XlsxArchiveLimitError } from "#engines/office-files/index.ts"
import { PptxXmlLimitError } from "#engines/presentation/index.ts"
import type { PresentationPreview } from "#shared/records/presentations/index.ts"
import type { FontSources } from "../presentation-fonts/loadDeckFaces.ts"
import { checkDeckLimits } from "../presentation-limits/checkDeckLimits.ts"
import { renderPresentationPreview } from "./renderPresentationPreview.ts"

/** The slides of a deck as pictures. Never rejects: what can't be shown is an answer. */
export async function readPresentationPreview(
  bytes: Uint8Array,
  fontSources: FontSources
): Promise<PresentationPreview> {
  try {
    const options = checkDeckLimits(bytes)
    const { slides, ...deck } = await renderPresentationPreview(bytes, options, fontSources)
    if (slides.length === 0 && deck.slideCount > 0) return { type: "too_large" }
    // A blob reaches the page without its text being copied.
    const documents = slides.map((svg) => new Blob([svg], { type: "image/svg+xml" }))
    return { type: "ready", slides: documents, ...deck }
  } catch (error) {
    const isTooLarge = error instanceof PptxXmlLimitError || error instanceof XlsxArchiveLimitError
    return { type: isTooLarge ? "too_large" : "failed" }
  }
}
