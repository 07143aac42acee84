/*
 * Turns a request for a PDF into an answer that holds either its bytes or a message, so that what
 * the export throws ends here.
 */
import type {
  PresentationPdfAnswer,
  PresentationPdfRequest
} from "#shared/records/presentations/index.ts"
import { exportPresentationPdf, type PdfExportHost } from "./exportPresentationPdf.ts"

/** Never rejects: why there is no PDF is an answer, too. */
export async function answerPdfRequest(
  { pptx, title }: PresentationPdfRequest,
  host: PdfExportHost
): Promise<PresentationPdfAnswer> {
  try {
    // Without the await the catch would miss an export that fails later.
    return {
      status: "success",
      pdf: await exportPresentationPdf(new Uint8Array(pptx), title, host)
    }
  } catch (error) {
    const message = error instanceof Error ? error.message : "The PDF export failed."
    return { status: "error", message }
  }
}
