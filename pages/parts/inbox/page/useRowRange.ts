import { useLayoutEffect, useRef, useState } from "react"
import { flushSync } from "react-dom"
import { findScroller } from "../../../base/design-system/index.ts"
import type { RowHeights, RowRange } from "./rowWindow.ts"

/** In pixels. What is scrolled less far draws nothing anew. */
const STEP = 600
/** So much is drawn above and below of what is in sight. */
const MARGIN = 600

/** Until they are there to be measured. */
const usualHeights: RowHeights = { row: 55, heading: 40 }
const start: RowRange = { top: -MARGIN, bottom: 2 * STEP + MARGIN }

/** Which part of a long list is near enough to be drawn. The list is the element of `ref`. */
export function useRowRange() {
  const ref = useRef<HTMLDivElement>(null)
  const [range, setRange] = useState(start)
  const [heights, setHeights] = useState(usualHeights)

  useLayoutEffect(() => {
    const list = ref.current!
    const scroller = findScroller(list)
    const follow = (): void => {
      const view = scroller.getBoundingClientRect()
      const above = Math.floor((view.top - list.getBoundingClientRect().top) / STEP) * STEP
      const top = above - MARGIN
      const bottom = above + STEP + Math.ceil(view.height / STEP) * STEP + MARGIN
      setRange((known) => (known.top === top && known.bottom === bottom ? known : { top, bottom }))
    }
    // Before the next frame, which would show a gap.
    const followNow = (): void => flushSync(follow)
    follow()
    scroller.addEventListener("scroll", followNow, { passive: true })
    const sizes = new ResizeObserver(follow)
    sizes.observe(scroller)
    return () => {
      scroller.removeEventListener("scroll", followNow)
      sizes.disconnect()
    }
  }, [])

  // They change with the size of the text, and are the same again and again.
  // oxlint-disable-next-line react-hooks/exhaustive-deps
  useLayoutEffect(() => {
    const heading = ref.current!.querySelector("h2")?.offsetHeight
    const row = ref.current!.querySelector<HTMLElement>("[data-inbox-key]")?.offsetHeight
    if (heading === undefined || row === undefined) return
    setHeights((known) =>
      known.row === row + 1 && known.heading === heading ? known : { row: row + 1, heading }
    )
  })
  return { ref, range, heights }
}
