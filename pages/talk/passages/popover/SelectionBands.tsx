/*
 * Lays a layer into the selection's root and fills it with one band for each visible line. The
 * bands are put in by hand, outside React, and drawn anew whenever the root changes size or
 * something in it scrolls.
 */
import { useLayoutEffect, useRef } from "react"
import { createPortal } from "react-dom"
import { measureSelection } from "../geometry/rangeBoxes.ts"
import { createBandElement, toBands } from "../geometry/selectionBands.ts"
import "./selectionBands.css"

interface SelectionBandsProps {
  readonly range: Range
  readonly selectionRoot: HTMLElement
}

/** Marks a selection for as long as it is drawn, wherever the focus is. */
export function SelectionBands({ range, selectionRoot }: SelectionBandsProps) {
  const layer = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const draw = () => {
      // Read at each drawing, since bands and layer are both measured from the window and move
      // with a scroll.
      const origin = layer.current?.getBoundingClientRect()
      if (!origin) return
      const bands = toBands(measureSelection(range, selectionRoot))
      layer.current?.replaceChildren(...bands.map((band) => createBandElement(band, origin)))
    }
    draw()
    const resizes = new ResizeObserver(draw)
    resizes.observe(selectionRoot)
    // Scroll events of elements don't bubble, so only capturing hears the scrollers inside the
    // root.
    selectionRoot.addEventListener("scroll", draw, { capture: true, passive: true })
    return () => {
      resizes.disconnect()
      selectionRoot.removeEventListener("scroll", draw, { capture: true })
    }
  }, [range, selectionRoot])
  return createPortal(
    <div
      ref={layer}
      aria-hidden
      data-non-copyable
      className="pointer-events-none absolute inset-0"
    />,
    selectionRoot
  )
}
