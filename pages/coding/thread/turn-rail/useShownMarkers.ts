import { useEffect, useRef, useState } from "react"
import { flushSync } from "react-dom"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"

/** In pixels. */
export const MARKER_HEIGHT = 10
/** So many fit into no window: thousands of them would make each scroll of the conversation slow. */
const SHOWN_COUNT = 400
const STEP = 100

/** Which markers are rendered, of a list in which all are equally high. */
export function useShownMarkers(count: number, currentIndex: number) {
  const list = useRef<HTMLOListElement>(null)
  const [from, setFrom] = useState(0)
  const until = Math.min(count, from + SHOWN_COUNT)

  const followScroll = (): void => {
    const top = (list.current?.scrollTop ?? 0) / MARKER_HEIGHT
    setFrom(Math.max(0, Math.floor(top / STEP) - 1) * STEP)
  }
  const show = useSivoStableCallback((index: number): void => {
    const rail = list.current
    if (!rail || index < 0) return
    const leastTop = (index + 1) * MARKER_HEIGHT - rail.clientHeight
    rail.scrollTop = Math.min(index * MARKER_HEIGHT, Math.max(leastTop, rail.scrollTop))
  })
  useEffect(() => show(currentIndex), [show, currentIndex])
  const focus = useSivoStableCallback((index: number): void => {
    show(index)
    flushSync(followScroll)
    list.current?.querySelector<HTMLElement>(`[aria-posinset="${index + 1}"] button`)?.focus()
  })
  return { list, from, until, followScroll, focus }
}
