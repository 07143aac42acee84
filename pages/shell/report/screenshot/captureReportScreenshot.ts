/*
 * Draws the visible window into a canvas: the page is cloned into an SVG, the clone is corrected,
 * loaded as an image and painted, with the frame on top. Scroll offsets, auto margins and the
 * sizes of emptied boxes would be lost on the way, so they are written onto the live page as
 * attributes, copied with it, taken off the page again and turned into styles in the clone. Typed
 * text is masked in the clone, and the page keeps it. A failure or a timeout comes back as a
 * result and not as an error.
 */
import { toSvg } from "html-to-image"
import { SELECTION_HIGHLIGHT_COLOR, SELECTION_HIGHLIGHT_FILL } from "../selectionHighlight.ts"
import { createMarginMarks, restoreMargins } from "./autoMargins.ts"
import { embedFonts } from "./embedFonts.ts"
import { createPictureFilter, restoreBoxes } from "./emptyBoxes.ts"
import { encodeScreenshot, type CaptureResult } from "./encodeScreenshot.ts"
import { maskTypedText } from "./maskTypedText.ts"
import { markScrolledElements, restoreScrollPositions } from "./scrollMarks.ts"

const CAPTURE_TIMEOUT_MS = 15_000
/** Sharper than this only makes it larger. */
const maxPixelRatio = 2
/** Stands for pictures that the page may not read. */
const emptyPicture = "data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=="

/** They say how something moves or is handled, not how it looks at the moment. */
const nonVisualStyle =
  /^(-webkit-user|animation|cursor|interactivity|offset|overscroll|pointer-events|scroll-|speak|timeline|touch|transition|user-select|view-t|will-change)/

/** The window as its user sees it, with a frame around the element, and without what anybody has typed. */
export async function captureReportScreenshot(element: Element): Promise<CaptureResult> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error("Screenshot took too long")), CAPTURE_TIMEOUT_MS)
  })
  try {
    // Losing the race ends only the waiting: a drawing under way runs on, and cloneWindow still
    // takes its marks off the page.
    return encodeScreenshot(await Promise.race([drawWindow(element), timeout]))
  } catch (error) {
    const failure = error instanceof Error ? error.message : "Screenshot failed"
    return { status: "unavailable", reason: "failed", failure }
  } finally {
    clearTimeout(timer)
  }
}

async function drawWindow(element: Element): Promise<HTMLCanvasElement> {
  const frame = element.getBoundingClientRect()
  const image = await loadImage(await cloneWindow())
  const ratio = Math.min(devicePixelRatio, maxPixelRatio)
  const canvas = document.createElement("canvas")
  canvas.width = Math.round(innerWidth * ratio)
  canvas.height = Math.round(innerHeight * ratio)
  const context = canvas.getContext("2d")
  if (!context) throw new Error("Screenshot could not be drawn")
  // From here on lengths are CSS pixels. With a devicePixelRatio of 3 the ratio is 2, and a window
  // of 1000 by 800 gives a canvas of 2000 by 1600.
  context.scale(ratio, ratio)
  // JPEG has no transparency, so the ground is painted first.
  context.fillStyle = findBackground()
  context.fillRect(0, 0, innerWidth, innerHeight)
  context.drawImage(image, 0, 0, innerWidth, innerHeight)
  drawSelectionHighlight(context, frame)
  return canvas
}

/** The address of an SVG picture. */
async function cloneWindow(): Promise<string> {
  // Awaited before the marks are set, so that the page doesn't carry them while the fonts are
  // read.
  const fontEmbedCSS = await embedFonts()
  const unmark = markScrolledElements(document.body)
  const filter = createPictureFilter()
  const margins = createMarginMarks()
  // The library asks this before it copies a node, so a mark set here still gets into the clone.
  // What the filter drops needs no margin mark.
  const isNeeded = (node: Node): boolean => {
    if (!filter.isNeeded(node)) return false
    margins.mark(node)
    return true
  }
  try {
    const url = await toSvg(document.body, {
      width: innerWidth,
      height: innerHeight,
      filter: isNeeded,
      includeStyleProperties: [...getComputedStyle(document.documentElement)].filter(
        (name) => !nonVisualStyle.test(name)
      ),
      ...(fontEmbedCSS === null ? { skipFonts: true } : { fontEmbedCSS }),
      imagePlaceholder: emptyPicture,
      // With a handler, a picture that can't be loaded doesn't fail the whole clone.
      onImageErrorHandler: () => {}
    })
    // Only text is worked on from here, so the page can lose its marks without waiting for the
    // rest.
    return correctClone(decodeURIComponent(url.slice(url.indexOf(",") + 1)))
  } finally {
    unmark()
    filter.unmark()
    margins.unmark()
  }
}

async function correctClone(markup: string): Promise<string> {
  // Pages may hold characters that XML has no way to write.
  // oxlint-disable-next-line no-control-regex
  const readable = markup.replace(/[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g, "")
  const clone = new DOMParser().parseFromString(readable, "image/svg+xml")
  // The parser doesn't throw on broken XML; it gives a document with a parsererror in it.
  if (clone.querySelector("parsererror")) throw new Error("Screenshot could not be read")
  maskTypedText(clone)
  restoreScrollPositions(clone)
  restoreMargins(clone)
  restoreBoxes(clone)
  clone.documentElement.append(styleScrollbars(clone))
  const svg = new Blob([new XMLSerializer().serializeToString(clone)], { type: "image/svg+xml" })
  return readDataUrl(svg)
}

/** The browser's own are wider than the page's, and would move what stands beside them. */
function styleScrollbars(clone: Document): Element {
  const style = clone.createElementNS("http://www.w3.org/2000/svg", "style")
  style.textContent = `
    ::-webkit-scrollbar { width: 10px; height: 10px }
    ::-webkit-scrollbar-button { display: none }
    ::-webkit-scrollbar-thumb { background: none }`
  return style
}

/** Drawn from any other address, the canvas would not give the picture out again. */
const readDataUrl = (blob: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener("load", () => resolve(reader.result as string))
    reader.addEventListener("error", () => reject(reader.error ?? new Error("Screenshot failed")))
    reader.readAsDataURL(blob)
  })

async function loadImage(url: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = url
  // An image that isn't loaded yet would be drawn as nothing.
  await image.decode()
  return image
}

function findBackground(): string {
  const colours = [document.body, document.documentElement].map(
    (element) => getComputedStyle(element).backgroundColor
  )
  // Computed styles write transparent this way. The body comes first, then the html element, and
  // white when neither has a colour.
  return colours.find((colour) => colour !== "rgba(0, 0, 0, 0)") ?? "white"
}

function drawSelectionHighlight(
  context: CanvasRenderingContext2D,
  { x, y, width, height }: DOMRect
): void {
  context.fillStyle = SELECTION_HIGHLIGHT_FILL
  context.strokeStyle = SELECTION_HIGHLIGHT_COLOR
  context.lineWidth = 2
  context.beginPath()
  context.roundRect(x, y, width, height, 4)
  context.fill()
  context.stroke()
}
