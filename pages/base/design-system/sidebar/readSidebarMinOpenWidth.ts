/** Set by the style sheet on the sidebar's wrapper, in any unit. */
export const SIDEBAR_MIN_OPEN_WIDTH_PROPERTY = "--sidebar-min-open-width"
export const SIDEBAR_REQUESTED_WIDTH_PROPERTY = "--sidebar-requested-width"
/** Marks the element inside the wrapper that is drawn as wide as the open sidebar. */
export const SIDEBAR_CONTAINER_ATTRIBUTE = "data-sidebar-container"

export interface PixelProperty {
  readonly value: number
  /** False for a value in another unit, which nothing but the drawing can tell. */
  readonly resolved: boolean
}

export function readPixelProperty(element: Element, property: string): PixelProperty {
  const text = getComputedStyle(element).getPropertyValue(property).trim()
  if (text === "") return { value: 0, resolved: true }
  if (!text.endsWith("px")) return { value: 0, resolved: false }
  return { value: Number(text.slice(0, -"px".length)) || 0, resolved: true }
}

export function readSidebarMinOpenWidth(wrapper: Element): number {
  const minimum = readPixelProperty(wrapper, SIDEBAR_MIN_OPEN_WIDTH_PROPERTY)
  if (minimum.resolved) return minimum.value
  const requested = readPixelProperty(wrapper, SIDEBAR_REQUESTED_WIDTH_PROPERTY)
  const container = wrapper.querySelector(`[${SIDEBAR_CONTAINER_ATTRIBUTE}]`)
  if (!requested.resolved || !container) return 0
  const drawnWidth = container.getBoundingClientRect().width
  return drawnWidth > requested.value ? drawnWidth : 0
}
