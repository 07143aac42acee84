/*
 * Measures in a browser how long a PDF takes to show its first page, in the app's preview and in
 * the library's bare viewer, and how many canvases exist while scrolling. The functions are put on
 * the global object for a caller outside the module. Both open functions share `root` and `close`,
 * so each removes what the one before has shown; `countCanvases` needs an open document.
 */
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { loadPdfLibrary } from "../pdf/loadPdfLibrary.ts"
import { openPdfDocument } from "../pdf/openPdfDocument.ts"
import { PdfFilePreview } from "../pdf/PdfFilePreview.tsx"
import "../../../base/design-system/styles.css"

const root = document.getElementById("root")!
/**
 * Takes down whatever is shown now. It does nothing until something has been opened.
 */
let close = () => {}

/** Milliseconds until the first page is drawn. */
async function openPreview(base64: string): Promise<number> {
  // Has to come before the clock starts and before the polling, which would otherwise find the old
  // first page and stop at once.
  close()
  const start = performance.now()
  const place = root.appendChild(document.createElement("div"))
  place.className = "size-full"
  const app = createRoot(place)
  close = () => {
    app.unmount()
    place.remove()
  }
  // The start time serves as digest, so the same bytes opened again pass for another content.
  const file = { path: "a.pdf", base64, digest: `${start}`, mimeType: "application/pdf" }
  // Renders before going on, instead of leaving it to React's scheduler.
  flushSync(() =>
    app.render(
      <EnglishTexts>
        <PdfFilePreview {...file} />
      </EnglishTexts>
    )
  )
  await firstPage()
  return performance.now() - start
}

/** The same in the viewer of the library, as it comes. */
async function openBareViewer(base64: string): Promise<number> {
  close()
  const start = performance.now()
  const container = root.appendChild(document.createElement("div"))
  container.className = "absolute inset-0 overflow-auto"
  container.append(Object.assign(document.createElement("div"), { className: "pdfViewer" }))
  // Loaded after the clock has started, so the time includes the loading when the library isn't
  // there yet.
  const library = await loadPdfLibrary()
  const eventBus = new library.EventBus()
  const linkService = new library.PDFLinkService({ eventBus })
  const viewer = new library.PDFViewer({
    container,
    eventBus,
    linkService
  })
  linkService.setViewer(viewer)
  // The scale can be set once the pages exist. The listener is added before `setDocument`, so the
  // event can't be missed.
  eventBus.on("pagesinit", () => {
    viewer.currentScaleValue = "page-width"
  })
  const { buffer } = base64ToBytes(base64)
  const opened = openPdfDocument(library, buffer, () => {})
  // Set before the document is awaited, so one that is still opening can be closed too.
  close = () => {
    opened.close()
    container.remove()
  }
  viewer.setDocument(await opened.document)
  await firstPage()
  return performance.now() - start
}

async function firstPage(): Promise<void> {
  // Looks once per frame, so the times are exact to about a frame.
  while (!isFirstPageDrawn()) await new Promise(requestAnimationFrame)
}

/** Each page of the measured file has ink in its middle. */
function isFirstPageDrawn(): boolean {
  const canvas = root.querySelector<HTMLCanvasElement>('[data-page-number="1"] canvas')
  const { width = 0, height = 0 } = canvas ?? {}
  // Without a canvas the width is 0 as well, which is why the canvas can be taken for granted
  // below.
  if (width === 0) return false
  const pixel = canvas!.getContext("2d")!.getImageData(width / 2, height / 2, 1, 1).data
  // Opaque and dark in its red value. An untouched canvas has alpha 0 and white paper has red 255,
  // so neither counts as drawn.
  return pixel[3] === 255 && pixel[0]! < 128
}

/** The most canvases that there are at a time, on a way through the whole file. */
async function countCanvases(): Promise<number> {
  const page = root.querySelector("[data-page-number]")!
  const scroller = page.closest<HTMLElement>("[role=document]")!
  let most = 0
  // The one pixel of slack lets the loop end where scroll positions are fractions and never quite
  // reach the full height.
  while (scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1) {
    scroller.scrollTop += 4 * page.clientHeight
    // Gives the viewer time to add and drop pages before counting. Canvases that come and go
    // between two counts are not seen.
    await new Promise((resolve) => setTimeout(resolve, 50))
    most = Math.max(most, root.querySelectorAll("canvas").length)
  }
  return most
}

Object.assign(globalThis, { openPreview, openBareViewer, countCanvases })
