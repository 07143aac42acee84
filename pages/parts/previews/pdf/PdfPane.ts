import type { PDFDocumentProxy } from "pdfjs-dist"
import { keepAnchor, middleOf } from "../kit/keepAnchor.ts"
import type { PdfLibrary } from "./loadPdfLibrary.ts"
import type { PageDimensions, PdfPage, PlaceTarget } from "./PdfPage.ts"
import { getElementOffset } from "./pdfPositions.ts"
import { computeFitZoom, computeMaxZoom, hasRoomForPages, MIN_ZOOM } from "./pdfZoom.ts"

/** Between a place that was asked for and the edges of the pane. */
const SCROLL_MARGIN_PX = 24

export interface PdfPaneEvents {
  /** The first page is known: the file is shown. */
  readonly onOpened: () => void
  readonly onPageChange: (pageNumber: number) => void
  /** The pages lie in other places, or have other sizes. */
  readonly onLayout: () => void
}

/** The pages of one file, one under the other, in an element that scrolls around one child. */
export class PdfPane {
  readonly #library: PdfLibrary
  readonly #container: HTMLDivElement
  readonly #isMobile: boolean
  readonly #events: PdfPaneEvents
  readonly #viewer: InstanceType<PdfLibrary["PDFViewer"]>
  readonly #links: InstanceType<PdfLibrary["PDFLinkService"]>
  readonly #closing = new AbortController()
  #pages: readonly PageDimensions[] = []
  /** The pane's width for which the zoom was fitted last. */
  #fittedWidth: number | null = null
  #waitingTarget: PlaceTarget | null = null
  /** Nobody has zoomed yet. */
  #isFitted = true
  #hasZoom = false

  constructor(
    library: PdfLibrary,
    container: HTMLDivElement,
    isMobile: boolean,
    events: PdfPaneEvents
  ) {
    this.#library = library
    this.#container = container
    this.#isMobile = isMobile
    this.#events = events
    const eventBus = new library.EventBus()
    this.#links = new library.PDFLinkService({
      eventBus,
      externalLinkTarget: library.LinkTarget.BLANK,
      ignoreDestinationZoom: true
    })
    const options = {
      container,
      eventBus,
      linkService: this.#links,
      removePageBorders: true,
      // What is typed into a form could not be saved.
      annotationMode: library.AnnotationMode.ENABLE,
      annotationEditorMode: library.AnnotationEditorType.DISABLE,
      // The library's types forget this one.
      abortSignal: this.#closing.signal
    }
    this.#viewer = new library.PDFViewer(options)
    this.#links.setViewer(this.#viewer)
    eventBus.on("pagesinit", () => {
      this.#measure()
      events.onOpened()
    })
    // The first page stands for all others until they are known.
    eventBus.on("pagesloaded", () => this.#measure())
    eventBus.on("pagechanging", ({ pageNumber }: { readonly pageNumber: number }) =>
      events.onPageChange(pageNumber)
    )
    eventBus.on("scalechanging", events.onLayout)
    const sizes = new ResizeObserver(() => this.#followWidth())
    sizes.observe(container)
    this.#closing.signal.addEventListener("abort", () => sizes.disconnect())
  }

  show(document: PDFDocumentProxy): void {
    this.#links.setDocument(document)
    this.#viewer.setDocument(document)
  }

  /** Lets go of the file. Others would stay empty without that. */
  close(): void {
    // The types leave out that there may be none.
    const none = null as unknown as PDFDocumentProxy
    this.#viewer.setDocument(none)
    this.#links.setDocument(none)
    this.#closing.abort()
  }

  /** All pages as they lie now. */
  describePages(): readonly PdfPage[] {
    return this.#pages.map((dimensions, index) => {
      const { div } = this.#viewer.getPageView(index)
      return { pageNumber: index + 1, ...dimensions, ...getElementOffset(div, this.#container) }
    })
  }

  zoomBy(factor: number): void {
    this.#isFitted = false
    const most = computeMaxZoom(this.#pages, this.#isMobile)
    const zoom = Math.round(this.#viewer.currentScale * 100 * factor)
    this.#zoomTo(Math.min(Math.max(zoom, MIN_ZOOM), most))
  }

  fit(): void {
    this.#isFitted = true
    this.#fittedWidth = null
    this.#followWidth()
  }

  /** Waits until the pages have their size. */
  scrollTo(target: PlaceTarget): void {
    const container = this.#container
    const page = this.#findPage(target.pageNumber)
    if (!page) return
    const { clientWidth: width } = container
    if (!hasRoomForPages(width) || this.#fittedWidth !== width) {
      this.#waitingTarget = target
      return
    }
    this.#waitingTarget = null
    this.#viewer.currentPageNumber = target.pageNumber
    const { top, left, width: pageWidth, height } = getElementOffset(page, container)
    const { point } = target
    container.scrollTo({
      top: point ? top + point.y * height - SCROLL_MARGIN_PX : top,
      left:
        point?.x === undefined
          ? container.scrollLeft
          : left + point.x * pageWidth - SCROLL_MARGIN_PX,
      behavior: "instant"
    })
  }

  #measure(): void {
    const { PDF_TO_CSS_UNITS: scale } = this.#library.PixelsPerInch
    this.#pages = Array.from({ length: this.#viewer.pagesCount }, (_, index) => {
      const page = this.#viewer.getPageView(index)
      page.div.setAttribute("data-pdf-page", String(index + 1))
      const { width, height } = page.viewport.clone({ scale })
      return { nativeWidth: width, nativeHeight: height }
    })
    this.#fittedWidth = null
    this.#followWidth()
    this.#events.onLayout()
  }

  /** The pane has another width, or the pages have. */
  #followWidth(): void {
    const { clientWidth: width } = this.#container
    if (this.#pages.length === 0 || width === this.#fittedWidth) return
    const isFirst = !this.#hasZoom
    this.#hasZoom = true
    // A hidden pane has no width, and keeps its place.
    if (!hasRoomForPages(width) && !isFirst) return
    const zoom = computeFitZoom(width, this.#pages, this.#isMobile)
    if (isFirst) {
      this.#viewer.currentScale = zoom / 100
      // The library has gone to the edge of the first page.
      this.#container.scrollTo({ top: 0, behavior: "instant" })
    }
    if (!isFirst && this.#isFitted) this.#zoomTo(zoom)
    if (!hasRoomForPages(width)) return
    this.#fittedWidth = width
    if (this.#waitingTarget) this.scrollTo(this.#waitingTarget)
    this.#events.onLayout()
  }

  #zoomTo(zoom: number): void {
    const page = this.#findPage(this.#viewer.currentPageNumber)
    if (!page) return
    keepAnchor(this.#container, page, middleOf(this.#container), () => {
      this.#viewer.currentScale = zoom / 100
    })
  }

  #findPage(pageNumber: number): Element | null {
    return this.#container.querySelector(`[data-pdf-page="${pageNumber}"]`)
  }
}
