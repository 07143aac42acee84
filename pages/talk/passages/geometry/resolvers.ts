import { intersectBoxes, UNCLIPPED, type Box } from "./boxes.ts"

type ElementLookup<Value> = (element: Element | null) => Value | null

/** Asks the layout once for each element, however many pieces of text it holds. */
function rememberByElement<Value>(find: (element: Element) => Value | null): ElementLookup<Value> {
  const known = new Map<Element, Value | null>()
  return (element) => {
    if (!element) return null
    const before = known.get(element)
    if (before !== undefined) return before
    const value = find(element)
    known.set(element, value)
    return value
  }
}

/** Gives the nearest element whose content has lines of its own. */
export function createBlockContainerResolver(): ElementLookup<Element> {
  const resolve: ElementLookup<Element> = rememberByElement((element) => {
    const { display } = getComputedStyle(element)
    return display.startsWith("inline") || display === "contents"
      ? resolve(element.parentElement)
      : element
  })
  return resolve
}

/** Gives the box in which the content of an element can be seen. Null where nothing of it is in sight. */
export function createVisibleBoxResolver(
  selectionRoot: Element
): (element: Element | null) => Box | null {
  const resolve: ElementLookup<Box> = rememberByElement((element) => {
    const around =
      element !== selectionRoot && selectionRoot.contains(element.parentElement)
        ? resolve(element.parentElement)
        : UNCLIPPED
    if (!around) return null
    const { display, overflowX, overflowY } = getComputedStyle(element)
    const isBox = display !== "inline" && display !== "contents"
    const clips = overflowX !== "visible" || overflowY !== "visible"
    return isBox && clips ? intersectBoxes(around, getInnerBox(element)) : around
  })
  return (element) => (element && selectionRoot.contains(element) ? resolve(element) : UNCLIPPED)
}

function getInnerBox(element: Element): Box {
  const outer = element.getBoundingClientRect()
  const top = outer.top + element.clientTop
  const left = outer.left + element.clientLeft
  return { top, left, right: left + element.clientWidth, bottom: top + element.clientHeight }
}

/** Gives the width of a blank in a font, in pixels. */
export function createSpaceWidthMeasurer(): (style: CSSStyleDeclaration) => number {
  const widths = new Map<string, number>()
  let context: OffscreenCanvasRenderingContext2D | null | undefined
  return ({ fontStyle, fontWeight, fontSize, fontFamily }) => {
    const font = `${fontStyle} ${fontWeight} ${fontSize} ${fontFamily}`
    const known = widths.get(font)
    if (known !== undefined) return known
    context ??= new OffscreenCanvas(1, 1).getContext("2d")
    if (!context) return 0
    context.font = font
    const { width } = context.measureText(" ")
    widths.set(font, width)
    return width
  }
}
