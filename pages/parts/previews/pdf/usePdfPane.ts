/*
 * Fetches the PDF library and the bytes of a blob side by side, opens the document, and gives it
 * to a pane built on the element behind `containerRef`. One abort controller for each run of the
 * effect ties this together: its signal closes the document and the pane, and stops a run that was
 * left from going on after an await. What the pane and the password question report becomes React
 * state, which the caller draws.
 */
import { useEffect, useRef, useState } from "react"
import { useSivoDeviceType, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { loadPdfLibrary } from "./loadPdfLibrary.ts"
import { openPdfDocument, type PasswordQuestion } from "./openPdfDocument.ts"
import type { PdfPage } from "./PdfPage.ts"
import { PdfPane } from "./PdfPane.ts"

export interface PdfPaneOptions {
  readonly file: Blob
  readonly onOpened: (() => void) | undefined
  readonly onFailed: (() => void) | undefined
  /** Something is drawn over the pages, which has to know where they lie. */
  readonly hasLayers: boolean
}

const noPages: readonly PdfPage[] = []

/** Opens one file in an element, and lets go of both when it leaves. */
export function usePdfPane({ file, onOpened, onFailed, hasLayers }: PdfPaneOptions) {
  const containerRef = useRef<HTMLDivElement>(null)
  const isMobile = useSivoDeviceType() === "mobile"
  const [pane, setPane] = useState<PdfPane | null>(null)
  const [status, setStatus] = useState<"loading" | "shown" | "failed">("loading")
  const [question, setQuestion] = useState<PasswordQuestion | null>(null)
  const [place, setPlace] = useState({ pageNumber: 1, pageCount: 0 })
  const [pages, setPages] = useState(noPages)
  const tellOpened = useSivoStableCallback(() => {
    setStatus("shown")
    onOpened?.()
  })
  const fail = useSivoStableCallback(() => {
    setStatus("failed")
    onFailed?.()
  })

  useEffect(() => {
    // Read without a check, so the caller has to render this element from the start, also while
    // the status is still "loading".
    const container = containerRef.current!
    const closing = new AbortController()
    const { signal } = closing
    const open = async () => {
      const [library, data] = await Promise.all([loadPdfLibrary(), file.arrayBuffer()])
      if (signal.aborted) return
      const opened = openPdfDocument(library, data, setQuestion)
      // Registered before the document is awaited, so that leaving while a password is still being
      // asked for closes it too.
      signal.addEventListener("abort", opened.close)
      const document = await opened.document
      if (signal.aborted) return
      setQuestion(null)
      setPlace({ pageNumber: 1, pageCount: document.numPages })
      const shown: PdfPane = new PdfPane(library, container, isMobile, {
        onOpened: tellOpened,
        onPageChange: (pageNumber) => setPlace((last) => ({ ...last, pageNumber })),
        // With layers, this reads `shown`, which has no value until the constructor has returned.
        // No layout may be reported before that, and `show` is called only afterwards.
        onLayout: () => hasLayers && setPages(shown.describePages())
      })
      signal.addEventListener("abort", () => shown.close())
      setPane(shown)
      shown.show(document)
    }
    open().catch((error: unknown) => {
      // Closing in the middle of the work can make it reject. That is no failure, so it is neither
      // logged nor told.
      if (signal.aborted) return
      logFailure("Failed to show a PDF", { error })
      fail()
    })
    return () => closing.abort()
  }, [file, isMobile, hasLayers, tellOpened, fail])
  return { containerRef, pane, status, question, place, pages }
}
