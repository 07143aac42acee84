import type { ElementBox } from "./PdfPage.ts"

/** On a page, in its own units. */
export interface PageBounds {
  readonly topLeftX: number
  readonly topLeftY: number
  readonly bottomRightX: number
  readonly bottomRightY: number
}

/** Where bounds lie on the screen, in pixels from the origin. Turned corners give a box without a size. */
export function toScaledPosition(
  { topLeftX, topLeftY, bottomRightX, bottomRightY }: PageBounds,
  scaleX: number,
  scaleY: number,
  originX = 0,
  originY = 0
): ElementBox {
  return {
    left: (topLeftX - originX) * scaleX,
    top: (topLeftY - originY) * scaleY,
    width: Math.max(0, (bottomRightX - topLeftX) * scaleX),
    height: Math.max(0, (bottomRightY - topLeftY) * scaleY)
  }
}

/** Where an element lies in what `container` scrolls. */
export function getElementOffset(element: Element, container: Element): ElementBox {
  const { top, left, width, height } = element.getBoundingClientRect()
  const pane = container.getBoundingClientRect()
  return {
    top: top - pane.top + container.scrollTop,
    left: left - pane.left + container.scrollLeft,
    width,
    height
  }
}
