import type { PDFDocumentProxy } from "pdfjs-dist"
import { logFailure } from "../../../base/telemetry/index.ts"
import { BundledWasmFactory } from "./BundledWasmFactory.ts"
import type { PdfLibrary } from "./loadPdfLibrary.ts"

/** A locked file asks until a password opens it. */
export interface PasswordQuestion {
  readonly wasWrong: boolean
  readonly answer: (password: string) => void
}

export interface OpenedPdfDocument {
  /** Rejects for what is no PDF. */
  readonly document: Promise<PDFDocumentProxy>
  readonly close: () => void
}

/** A damaged file may keep its worker busy for ever. */
const CLOSING_TIME_MS = 1000

/** Each file has a worker of its own, so one that hangs holds up no other. */
export function openPdfDocument(
  { getDocument, PasswordResponses, PDFWorker }: PdfLibrary,
  data: ArrayBuffer,
  onPassword: (question: PasswordQuestion) => void
): OpenedPdfDocument {
  const port = new Worker(new URL("../../../../workers/pdf/start.ts", import.meta.url), {
    type: "module"
  })
  const task = getDocument({
    data,
    worker: PDFWorker.create({ port }),
    useWorkerFetch: false,
    BinaryDataFactory: BundledWasmFactory
  })
  task.onPassword = (answer: (password: string) => void, reason: number) =>
    onPassword({ wasWrong: reason === PasswordResponses.INCORRECT_PASSWORD, answer })
  return {
    document: task.promise,
    close() {
      task.destroy().catch((error: unknown) => logFailure("Failed to close a PDF", { error }))
      setTimeout(() => port.terminate(), CLOSING_TIME_MS)
    }
  }
}
