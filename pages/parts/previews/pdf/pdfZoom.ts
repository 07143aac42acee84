import type { PageDimensions } from "./PdfPage.ts"

// A zoom is a percentage: 100 shows a page in its native size.
export const MIN_ZOOM = 25
const MAX_DEFAULT_ZOOM = 100
const CONTAINER_PADDING_PX = 32
/** No page can be read in less. */
const NARROWEST_PANE_PX = 120
const MAX_CANVAS_DIMENSION_DESKTOP_PX = 16_384
const MAX_CANVAS_DIMENSION_MOBILE_PX = 4096

export const hasRoomForPages = (paneWidth: number): boolean => paneWidth >= NARROWEST_PANE_PX

/** Shows the widest page whole, within what can be read. */
export function computeFitZoom(
  paneWidth: number,
  pages: readonly PageDimensions[],
  isMobile: boolean
): number {
  const widest = pages.reduce((most, { nativeWidth }) => Math.max(most, nativeWidth), 0)
  const fitted =
    hasRoomForPages(paneWidth) && widest > 0
      ? Math.floor(((paneWidth - CONTAINER_PADDING_PX) / widest) * 100)
      : MAX_DEFAULT_ZOOM
  return Math.min(Math.max(fitted, MIN_ZOOM), MAX_DEFAULT_ZOOM, computeMaxZoom(pages, isMobile))
}

/** The most that the canvas of the largest page can bear. */
export function computeMaxZoom(pages: readonly PageDimensions[], isMobile: boolean): number {
  const longest = pages.reduce(
    (most, { nativeWidth, nativeHeight }) => Math.max(most, nativeWidth, nativeHeight),
    0
  )
  if (longest === 0) return Infinity
  const limit = isMobile ? MAX_CANVAS_DIMENSION_MOBILE_PX : MAX_CANVAS_DIMENSION_DESKTOP_PX
  const density = globalThis.devicePixelRatio || 1
  return Math.floor((limit / (longest * density)) * 100)
}
