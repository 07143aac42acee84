import { runsRightToLeft } from "../../../base/design-system/index.ts"

/** What stays free beside a tab that was scrolled into view, so that its neighbour can be seen. */
const TAB_REVEAL_MARGIN_PX = 24
const WHEEL_LINE_PX = 40

/**
 * The scroll position that shows the tab. From right to left positions are negative, from 0 at the
 * beginning of the strip.
 */
export function revealedScrollLeft(viewport: HTMLElement, tab: HTMLElement): number {
  const { scrollLeft, clientWidth } = viewport
  const left = tabContentLeft(viewport, tab)
  const start = left - TAB_REVEAL_MARGIN_PX
  const end = left + tab.offsetWidth + TAB_REVEAL_MARGIN_PX
  if (start < scrollLeft) return clampedScrollLeft(viewport, start)
  if (end > scrollLeft + clientWidth) return clampedScrollLeft(viewport, end - clientWidth)
  return scrollLeft
}

export function canHoldTab(viewport: HTMLElement, tab: HTMLElement): boolean {
  return tab.offsetWidth <= viewport.clientWidth
}

/** Turns a plain wheel to the side. Tells whether the strip moved; if not, the page may. */
export function scrollTabsSideways(
  viewport: HTMLElement,
  wheel: Pick<WheelEvent, "deltaX" | "deltaY" | "deltaMode" | "ctrlKey">
): boolean {
  if (wheel.ctrlKey || wheel.deltaX !== 0 || wheel.deltaY === 0) return false
  const delta = wheel.deltaY * (wheel.deltaMode === WheelEvent.DOM_DELTA_LINE ? WHEEL_LINE_PX : 1)
  const before = viewport.scrollLeft
  viewport.scrollLeft = before + (runsRightToLeft(viewport) ? -delta : delta)
  return viewport.scrollLeft !== before
}

/** Where the tab lies, in the terms of `scrollLeft`. */
function tabContentLeft(viewport: HTMLElement, tab: HTMLElement): number {
  const { left } = viewport.getBoundingClientRect()
  return tab.getBoundingClientRect().left - left - viewport.clientLeft + viewport.scrollLeft
}

function clampedScrollLeft(viewport: HTMLElement, scrollLeft: number): number {
  const range = viewport.scrollWidth - viewport.clientWidth
  return runsRightToLeft(viewport)
    ? Math.min(0, Math.max(-range, scrollLeft))
    : Math.max(0, Math.min(range, scrollLeft))
}
