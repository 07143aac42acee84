/** The part of the sidebar that scrolls. */
export const SIDEBAR_VIEWPORT_SELECTOR = "[data-sidebar=content]"

/** Headers stand in front of the rows from the viewport's top down to here. */
export function getStuckHeadersBottom(viewport: Element): number {
  const { top } = viewport.getBoundingClientRect()
  const headers = [...viewport.querySelectorAll("[data-sidebar=group-label]")]
  return headers.reduce((bottom, header) => {
    const style = getComputedStyle(header)
    if (style.position !== "sticky") return bottom
    const stuckAt = top + (Number.parseFloat(style.top) || 0)
    const box = header.getBoundingClientRect()
    return box.top <= stuckAt + 1 ? Math.max(bottom, box.bottom) : bottom
  }, top)
}

/** Brings the first row below a header out from behind it. */
export function scrollCategoryBelowHeader(header: Element, behavior: ScrollBehavior): void {
  const firstRow = header.nextElementSibling
  const viewport = header.closest(SIDEBAR_VIEWPORT_SELECTOR)
  if (!firstRow || !viewport) return
  const covered = header.getBoundingClientRect().bottom - firstRow.getBoundingClientRect().top
  if (covered > 1) viewport.scrollBy({ top: -covered, behavior })
}
