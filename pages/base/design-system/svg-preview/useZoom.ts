/*
 * Keeps the place and scale of a picture in its box and returns them with the handlers that change
 * them. Wheel, buttons and pointers all end in `show`, which writes a ref for the next event and a
 * state for the next drawing. A flag tells whether the user has moved the picture: until then a
 * resize fits it again. A layout effect swaps views when the scope changes and forgets them all
 * when the size of the content does.
 */
import {
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  type PointerEvent,
  type RefObject
} from "react"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import {
  getFitTransform,
  zoomTransformAtPoint,
  type Point,
  type Size,
  type Transform
} from "./svgTransform.ts"

/** For each unit of the wheel: a notch of a mouse is 120 of them. */
const WHEEL_ZOOM_SENSITIVITY = 0.003
/**
 * In milliseconds, counted from the last turn of the wheel without Ctrl or Cmd.
 */
const ZOOM_HINT_TIMER = 1500

/**
 * Used before the first fit, and whenever the content has no size or the box no width.
 */
const asDrawn: Transform = { scale: 1, x: 0, y: 0 }

interface RememberedView {
  readonly transform: Transform
  /**
   * Kept with the transform, so that a view nobody moved goes on fitting itself after it comes
   * back.
   */
  readonly hasUserMoved: boolean
}

interface Pinch {
  readonly center: Point
  readonly distance: number
}

export interface ZoomOptions {
  readonly box: RefObject<HTMLElement | null>
  /** None where the picture does not say it: then it is not fitted. */
  readonly contentSize: Size | null
  /** Names the view. Each has a place and a zoom of its own. */
  readonly transformScope: string
  readonly hasZoomHint: boolean
}

/**
 * Where a picture lies in its box: fitted until somebody moves it, by wheel, by drag or by two fingers.
 */
export function useZoom({ box, contentSize, transformScope, hasZoomHint }: ZoomOptions) {
  const [transform, setTransform] = useState(asDrawn)
  // The state is up to date only after the next drawing; events come faster.
  const transformRef = useRef(transform)
  const hasUserMovedRef = useRef(false)
  const transformScopeRef = useRef(transformScope)
  const transformMemoryRef = useRef(new Map<string, RememberedView>())
  // Starts as `null`, which no key equals, so the first run of the layout effect always fits.
  const previousContentSizeKeyRef = useRef<string | null>(null)
  // The pointers now pressed, by id, each at its last place in the box.
  const pointersRef = useRef(new Map<number, Point>())
  const lastDragPointRef = useRef<Point | null>(null)
  const lastPinchRef = useRef<Pinch | null>(null)
  const [isDragging, setIsDragging] = useState(false)
  const zoomHintTimerRef = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [isZoomHintVisible, setIsZoomHintVisible] = useState(false)

  // The ref and the state must change together: handlers reckon from the ref, so two events before
  // a drawing add up.
  const show = (next: Transform) => {
    transformRef.current = next
    setTransform(next)
  }
  // Also gives the picture back to automatic fitting, as it clears the flag.
  const fit = useSivoStableCallback(() => {
    hasUserMovedRef.current = false
    const { clientWidth: width = 0, clientHeight: height = 0 } = box.current ?? {}
    show(contentSize && width > 0 ? getFitTransform({ width, height }, contentSize) : asDrawn)
  })
  const zoomAt = useSivoStableCallback((point: Point, factor: number) => {
    hasUserMovedRef.current = true
    const { current: last } = transformRef
    show(zoomTransformAtPoint(last, point, last.scale * factor))
  })

  // A string, so that the effect compares the numbers and not the identity of the object.
  const sizeKey = contentSize ? `${contentSize.width} ${contentSize.height}` : ""
  // Runs before the browser paints, so a new drawing or view is not seen at the old place first.
  useLayoutEffect(() => {
    const memory = transformMemoryRef.current
    if (previousContentSizeKeyRef.current !== sizeKey) {
      previousContentSizeKeyRef.current = sizeKey
      memory.clear()
      transformScopeRef.current = transformScope
      fit()
      return
    }
    if (transformScopeRef.current === transformScope) return
    // The old view has to be stored before the ref names the new one, or it would be saved under
    // the wrong name.
    memory.set(transformScopeRef.current, {
      transform: transformRef.current,
      hasUserMoved: hasUserMovedRef.current
    })
    transformScopeRef.current = transformScope
    const remembered = memory.get(transformScope)
    if (!remembered) {
      fit()
      return
    }
    hasUserMovedRef.current = remembered.hasUserMoved
    transformRef.current = remembered.transform
    setTransform(remembered.transform)
  }, [sizeKey, transformScope, fit])

  useEffect(() => {
    const observer = new ResizeObserver(() => {
      // A picture that the user has moved stays where it is when the box changes.
      if (!hasUserMovedRef.current) fit()
    })
    observer.observe(box.current!)
    return () => observer.disconnect()
  }, [box, fit])

  const showZoomHint = useSivoStableCallback(() => {
    if (!hasZoomHint) return
    setIsZoomHintVisible(true)
    // Each turn starts the time anew; an older timer would hide the hint too early.
    clearTimeout(zoomHintTimerRef.current)
    zoomHintTimerRef.current = setTimeout(() => setIsZoomHintVisible(false), ZOOM_HINT_TIMER)
  })
  useEffect(() => () => clearTimeout(zoomHintTimerRef.current), [])

  useEffect(() => {
    const element = box.current!
    const zoomByWheel = (event: WheelEvent) => {
      // A plain wheel is left to the page, which may scroll; only the hint appears.
      if (!event.ctrlKey && !event.metaKey) {
        showZoomHint()
        return
      }
      event.preventDefault()
      // The exponential makes equal turns cancel out: 120 up gives about 1.43, 120 down about
      // 0.70, and their product is 1.
      zoomAt(toBoxPoint(element, event), Math.exp(-event.deltaY * WHEEL_ZOOM_SENSITIVITY))
    }
    // React's own listener could not keep the browser from zooming the whole page.
    element.addEventListener("wheel", zoomByWheel, { capture: true, passive: false })
    return () => element.removeEventListener("wheel", zoomByWheel, { capture: true })
  }, [box, zoomAt, showZoomHint])

  const press = (event: PointerEvent<HTMLElement>) => {
    // Only the main button or a touch begins a drag.
    if (event.button !== 0) return
    // Capture keeps the moves coming outside the box, and its loss is what calls `release`.
    // Without it a press would never end.
    event.currentTarget.setPointerCapture(event.pointerId)
    const point = toBoxPoint(event.currentTarget, event)
    pointersRef.current.set(event.pointerId, point)
    lastDragPointRef.current = point
    lastPinchRef.current = readPinch(pointersRef.current)
    setIsDragging(true)
  }
  const move = (event: PointerEvent<HTMLElement>) => {
    const pointers = pointersRef.current
    // Moves without a press, such as hovering, are ignored.
    if (!pointers.has(event.pointerId)) return
    const point = toBoxPoint(event.currentTarget, event)
    pointers.set(event.pointerId, point)
    const pinch = readPinch(pointers)
    // Two fingers move the picture by their middle, one by itself. With fingers at 130 and 230,
    // moving the second to 330 takes the middle from 180 to 230: the picture shifts by 50.
    const from = lastPinchRef.current?.center ?? lastDragPointRef.current ?? point
    const to = pinch?.center ?? point
    const { scale, x, y } = transformRef.current
    const moved = { scale, x: x + to.x - from.x, y: y + to.y - from.y }
    // The scale changes by the ratio of the distances: 100 to 200 doubles it. Without an earlier
    // pinch to compare with it stays.
    const growth =
      pinch && lastPinchRef.current ? pinch.distance / lastPinchRef.current.distance : 1
    hasUserMovedRef.current = true
    // Shifted first, then scaled about the new middle, so what lay between the fingers stays
    // there.
    show(growth === 1 ? moved : zoomTransformAtPoint(moved, to, scale * growth))
    lastPinchRef.current = pinch
    lastDragPointRef.current = point
  }
  const release = ({ pointerId }: PointerEvent<HTMLElement>) => {
    // A pointer whose press was not taken has nothing to end.
    if (!pointersRef.current.delete(pointerId)) return
    lastPinchRef.current = null
    // The finger that stays becomes the start of the next move; the old middle would make the
    // picture jump.
    const [remaining = null] = pointersRef.current.values()
    lastDragPointRef.current = remaining
    if (!remaining) setIsDragging(false)
  }

  return {
    transform,
    isDragging,
    isZoomHintVisible,
    fit,
    /** Around the middle of the box. */
    zoomBy: (factor: number) => {
      const { clientWidth, clientHeight } = box.current!
      zoomAt({ x: clientWidth / 2, y: clientHeight / 2 }, factor)
    },
    pointerProps: { onPointerDown: press, onPointerMove: move, onLostPointerCapture: release }
  }
}

/**
 * From the window's coordinates to those of the box, in which the transform is reckoned.
 */
function toBoxPoint(
  element: Element,
  { clientX, clientY }: { readonly clientX: number; readonly clientY: number }
): Point {
  const { left, top } = element.getBoundingClientRect()
  return { x: clientX - left, y: clientY - top }
}

/**
 * Takes the first two pointers in the order they were pressed; a third has no part in it. The
 * distance is at least 1, because the next move divides by it.
 */
function readPinch(pointers: ReadonlyMap<number, Point>): Pinch | null {
  const [a, b] = pointers.values()
  if (!a || !b) return null
  return {
    center: { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 },
    distance: Math.max(1, Math.hypot(a.x - b.x, a.y - b.y))
  }
}
