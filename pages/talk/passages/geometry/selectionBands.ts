import type { Box } from "./boxes.ts"
import type { MeasuredBox } from "./rangeBoxes.ts"

/** One band for each line, as browsers mark what is selected. */
export function toBands(boxes: readonly MeasuredBox[]): readonly Box[] {
  const lines: { box: Box; last: MeasuredBox }[] = []
  for (const box of boxes) {
    const line = lines.at(-1)
    const isSameBlock = line?.last.blockContainer === box.blockContainer
    const middle = (box.top + box.bottom) / 2
    if (line && isSameBlock && line.box.top < middle && middle < line.box.bottom) {
      line.box = {
        top: Math.min(line.box.top, box.top),
        bottom: Math.max(line.box.bottom, box.bottom),
        left: Math.min(line.box.left, box.left),
        right: Math.max(line.box.right, box.right)
      }
      line.last = box
      continue
    }
    // The selection goes on: the blank at the end of the line belongs to it.
    if (line && isSameBlock) {
      line.box = { ...line.box, right: Math.max(line.box.right, line.last.lineBreakRight) }
    }
    lines.push({ box, last: box })
  }
  return lines.map(({ box }) => box)
}

/** Lies over the text. `origin` is the box of the element that it is put into. */
export function createBandElement(band: Box, origin: Pick<Box, "top" | "left">): HTMLElement {
  const element = document.createElement("div")
  element.className = "selection-band"
  Object.assign(element.style, {
    position: "absolute",
    top: `${band.top - origin.top}px`,
    left: `${band.left - origin.left}px`,
    width: `${band.right - band.left}px`,
    height: `${band.bottom - band.top}px`
  })
  return element
}
