/*
 * Measures which cells the texts of a pill cover, and keeps the result in state. A layout effect
 * does so before the browser paints, and a ResizeObserver does it again when a text changes its
 * size.
 */
import { useLayoutEffect, useState, type RefObject } from "react"
import { getTextBoundingBox, type GridSize, type TextBoundingBox } from "./gridCells.ts"

/** The cells under each text of the pill that `layer` is drawn in. */
export function useTextBoundingBoxes(
  layer: RefObject<HTMLElement | null>,
  { cellSize, columnCount, rowCount }: GridSize
): readonly TextBoundingBox[] {
  const [boxes, setBoxes] = useState<readonly TextBoundingBox[]>([])
  useLayoutEffect(() => {
    // Looked up when the effect runs, so a text has to be in the section by then to be observed.
    const texts = [
      ...layer
        .current!.closest("section")!
        .querySelectorAll<HTMLElement>("[data-meeting-pill-text-align]")
    ]
    const measure = () => {
      // A text that is empty or hidden has no width, and gets no box.
      const next = texts
        .filter(({ offsetWidth }) => offsetWidth > 0)
        .map((element) => getTextBoundingBox({ cellSize, columnCount, element, rowCount }))
      // A clock that ticks covers the same cells.
      setBoxes((last) => (JSON.stringify(last) === JSON.stringify(next) ? last : next))
    }
    measure()
    const widths = new ResizeObserver(measure)
    for (const text of texts) widths.observe(text)
    return () => widths.disconnect()
  }, [layer, cellSize, columnCount, rowCount])
  return boxes
}
