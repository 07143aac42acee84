import { useEffect, useRef, useState, type PointerEvent } from "react"
import { flushSync } from "react-dom"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { keepAnchor, middleOf, type Point } from "../kit/keepAnchor.ts"
import { limitScale, wheelScale } from "./scales.ts"

/** Zooms a picture in its pane: by the wheel with Ctrl around the pointer, or by factors around the middle. */
export function usePictureZoom() {
  const pane = useRef<HTMLDivElement>(null)
  const picture = useRef<HTMLImageElement>(null)
  /** In pixels, the picture's own width by the scale. Null while the picture is fitted to the pane. */
  const [zoomedWidth, setZoomedWidth] = useState<number | null>(null)
  const draggedFrom = useRef<Point>(null)

  const zoomTo = useSivoStableCallback((choose: (current: number) => number, anchor?: Point) => {
    const { current: box } = pane
    const { current: image } = picture
    // One that has not come yet has no size.
    if (!box || !image || image.naturalWidth === 0) return false
    const current = image.getBoundingClientRect().width / image.naturalWidth
    keepAnchor(box, image, anchor ?? middleOf(box), () =>
      flushSync(() => setZoomedWidth(choose(current) * image.naturalWidth))
    )
    return true
  })
  useEffect(() => {
    const box = pane.current!
    const zoomByWheel = (event: WheelEvent) => {
      if (!event.ctrlKey && !event.metaKey) return
      const anchor = { x: event.clientX, y: event.clientY }
      if (zoomTo((current) => wheelScale(current, event.deltaY), anchor)) event.preventDefault()
    }
    // React's own listener could not keep the browser from zooming the whole page.
    box.addEventListener("wheel", zoomByWheel, { passive: false })
    return () => box.removeEventListener("wheel", zoomByWheel)
  }, [zoomTo])

  const drag = {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (zoomedWidth === null || event.button !== 0 || event.target !== picture.current) return
      event.currentTarget.setPointerCapture(event.pointerId)
      draggedFrom.current = { x: event.clientX, y: event.clientY }
    },
    onPointerMove({ clientX: x, clientY: y, currentTarget }: PointerEvent<HTMLElement>) {
      const { current: last } = draggedFrom
      if (!last) return
      currentTarget.scrollBy({ left: last.x - x, top: last.y - y, behavior: "instant" })
      draggedFrom.current = { x, y }
    },
    onLostPointerCapture() {
      draggedFrom.current = null
    }
  }
  return {
    paneRef: pane,
    pictureRef: picture,
    zoomedWidth,
    drag,
    zoomBy: (factor: number) => void zoomTo((current) => limitScale(current * factor, current)),
    fit: () => setZoomedWidth(null)
  }
}
