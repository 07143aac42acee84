import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { type MountedSlide, presentationElementSelector } from "../../slides-presenter/index.ts"
import { isInside, toSlidePoint } from "./slidePlaces.ts"

export interface WindowPoint {
  readonly clientX: number
  readonly clientY: number
}

/** In pixels: so near to a thin line counts as on it. */
const REACH = 6

/**
 * The topmost element there, but no group. One without a fill is met where something of it is drawn, and where
 * it has text; elsewhere only if nothing else is there.
 */
export function elementAt(
  { host }: MountedSlide,
  slide: SlideState,
  { clientX, clientY }: WindowPoint
): ElementState | undefined {
  const point = toSlidePoint(slide, host.getBoundingClientRect(), { clientX, clientY })
  const drawn = drawnAt(host, clientX, clientY)
  const elements = slide.elements.filter(({ kind }) => kind !== "group")
  const isMet = (element: ElementState): boolean =>
    drawn.has(element.nodeId) ||
    (isThin(element) && isNearLine(host, element, clientX, clientY)) ||
    ((isWhole(element) || hasText(element)) && isInside(element, point))
  return elements.findLast(isMet) ?? elements.findLast((element) => isInside(element, point))
}

/** The element that has the text there: a cell for a table. */
export const textOwnerIn = (
  element: ElementState | undefined,
  slide: SlideState,
  { host }: MountedSlide,
  at: WindowPoint
): ElementState | undefined => {
  if (!element?.table) return element?.textParagraphs.length ? element : undefined
  const point = toSlidePoint(slide, host.getBoundingClientRect(), at)
  return element.table.cells.find((cell) => isInside(cell, point))
}

const hasText = ({ textParagraphs }: ElementState): boolean =>
  textParagraphs.some(({ text }) => text !== "")

/** Between the letters of a table and the bars of a chart, too. */
const isWhole = ({ kind }: ElementState): boolean =>
  kind === "table" || kind === "chart" || kind === "smartArt"

const isThin = ({ kind, diagram, shapeStyle }: ElementState): boolean =>
  kind === "connector" || diagram?.part === "edge" || shapeStyle?.fill?.kind === "none"

/** The marks of all that is painted there. What lies over the slide doesn't hide it. */
function drawnAt(host: HTMLElement, clientX: number, clientY: number): ReadonlySet<string | null> {
  const marks = document.elementsFromPoint(clientX, clientY).flatMap((node) => {
    const owner = host.contains(node) ? node.closest("[data-element]") : null
    return owner ? [owner.getAttribute("data-element")] : []
  })
  return new Set(marks)
}

/** A line is drawn too thin to be met: one looks for places on it that are near. */
function isNearLine(
  host: HTMLElement,
  { nodeId }: ElementState,
  clientX: number,
  clientY: number
): boolean {
  const owner = nodeId === null ? null : host.querySelector(presentationElementSelector(nodeId))
  const lines = owner?.querySelectorAll<SVGGeometryElement>(
    "[data-geometry]:is(path, line, rect, ellipse, polygon, polyline), [data-geometry] path"
  )
  return Array.from(lines ?? []).some((line) => {
    const box = line.getBoundingClientRect()
    const isFar =
      clientX < box.left - REACH ||
      clientX > box.right + REACH ||
      clientY < box.top - REACH ||
      clientY > box.bottom + REACH
    const matrix = isFar ? null : line.getScreenCTM()
    if (!matrix) return false
    const length = line.getTotalLength()
    const step = REACH / Math.hypot(matrix.a, matrix.b)
    for (let at = 0; at <= length + step; at += step) {
      const { x, y } = line.getPointAtLength(at).matrixTransform(matrix)
      if (Math.hypot(x - clientX, y - clientY) <= REACH) return true
    }
    return false
  })
}
