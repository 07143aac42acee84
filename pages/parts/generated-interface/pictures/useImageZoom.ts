import { useLayoutEffect, useRef, useState } from "react"

/** Times the size at which the whole picture fits. */
export const ZOOM_LEVELS = [1, 1.5, 2, 3, 4, 6] as const

interface Size {
  readonly width: number
  readonly height: number
}

/** A point of the window, and the part of the picture that lies there. */
interface ZoomAnchor {
  readonly x: number
  readonly y: number
  readonly fx: number
  readonly fy: number
}

interface Point {
  readonly clientX: number
  readonly clientY: number
}

/** The zoom of a picture in an area that scrolls. Each step keeps what lies under the pointer there. */
export function useImageZoom() {
  // As state, so that the effects see them come and go with the viewer.
  const [area, setArea] = useState<HTMLElement | null>(null)
  const [picture, setPicture] = useState<HTMLElement | null>(null)
  const [areaSize, setAreaSize] = useState<Size | null>(null)
  const [level, setLevel] = useState(0)
  const anchor = useRef<ZoomAnchor | null>(null)

  useLayoutEffect(() => {
    if (!area) return undefined
    const read = () => {
      const { clientWidth: width, clientHeight: height } = area
      setAreaSize((last) =>
        last?.width === width && last.height === height ? last : { width, height }
      )
    }
    const sizes = new ResizeObserver(read)
    sizes.observe(area)
    read()
    return () => sizes.disconnect()
  }, [area])

  // Only a step leaves an anchor, and it serves once.
  useLayoutEffect(() => {
    const taken = anchor.current
    anchor.current = null
    if (!taken || !area || !picture) return
    const { left, top, width, height } = picture.getBoundingClientRect()
    area.scrollBy({
      left: left + taken.fx * width - taken.x,
      top: top + taken.fy * height - taken.y,
      behavior: "instant"
    })
  })

  const zoomTo = (next: number, pointer?: Point) => {
    const bounded = Math.min(Math.max(next, 0), ZOOM_LEVELS.length - 1)
    if (bounded === level) return
    anchor.current = area && picture && takeAnchor(area, picture, pointer)
    setLevel(bounded)
  }
  return { setArea, setPicture, areaSize, level, zoom: ZOOM_LEVELS[level]!, zoomTo }
}

/** None while the picture has no size: nothing of it lies anywhere. */
function takeAnchor(area: HTMLElement, picture: HTMLElement, pointer?: Point): ZoomAnchor | null {
  const { left, top, width, height } = picture.getBoundingClientRect()
  if (width === 0 || height === 0) return null
  const frame = area.getBoundingClientRect()
  const x = pointer?.clientX ?? frame.left + area.clientWidth / 2
  const y = pointer?.clientY ?? frame.top + area.clientHeight / 2
  return { x, y, fx: (x - left) / width, fy: (y - top) / height }
}
