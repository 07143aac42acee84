import { useEffect, useRef, type ReactNode } from "react"
import { glide, readMotionTiming, watchRowPlaces } from "../../../base/design-system/index.ts"

/** Rows that come and go: the others glide to their new places, so that nobody loses sight of them. */
export function ListPresence({ children }: { readonly children: ReactNode }) {
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => animateRows(list.current!), [])
  return (
    <div ref={list} className="relative grid grid-cols-1 gap-1">
      {children}
    </div>
  )
}

function animateRows(list: HTMLElement): () => void {
  /** Rows that are gone already, while they fade where they stood. */
  const leaving = new Set<Node>()
  const isRow = (row: Node): boolean => !leaving.has(row)
  return watchRowPlaces(list, isRow, (before, now) => {
    const timing = readMotionTiming(list, "base")
    for (const [row, top] of now) {
      const topBefore = before.get(row)
      if (topBefore === undefined) row.animate({ opacity: [0, 1] }, timing)
      else glide(row, 0, topBefore - top, "base")
    }
    for (const [row, top] of before) {
      if (now.has(row) || timing.duration === 0) continue
      const shadow = row.cloneNode(true) as HTMLElement
      shadow.inert = true
      shadow.style.cssText = `position:absolute;inset-inline:0;top:${top}px`
      leaving.add(shadow)
      list.append(shadow)
      const fading = shadow.animate({ opacity: [1, 0] }, timing)
      fading.onfinish = () => {
        shadow.remove()
        leaving.delete(shadow)
      }
    }
  })
}
