/*
 * Shows a draggable plane of coats and reports the one picked by key or press. The camera is the
 * plane's point in the middle of the window: it follows the selected copy until a drag gives it a
 * point of its own, and the next pick hands it back. The pointer handlers share one drag record
 * from press to release, where a pointer that hardly moved counts as a press. Just the copies
 * around the camera are rendered.
 */
import { useEffect, useRef, useState, type KeyboardEvent, type PointerEvent } from "react"
import { cn } from "../../../../base/design-system/index.ts"
import { KivetAvatar } from "../KivetAvatar.tsx"
import type { Coat, KivetLook } from "../looks.ts"
import {
  copiesAround,
  DEFAULT_VIEWPORT,
  moveSelection,
  SHAPES,
  TILE_SIZE,
  type PlacedCoat,
  type PlaneViewport,
  type Point
} from "./shapePlane.ts"
import { useLookTexts } from "./useLookTexts.ts"

export interface KivetShapeCanvasProps {
  readonly botId: string
  readonly look: KivetLook
  readonly onPick: (coat: Coat) => void
  readonly isLocked: boolean
}

/** From the middle of a bot. */
const TOUCH_PX = 40
/** Whoever moves less than this has pressed. */
const DRAG_PX = 4

/** A plane full of bots in this bot's colours, to look around on and choose from. */
export function KivetShapeCanvas({ botId, look, onPick, isLocked }: KivetShapeCanvasProps) {
  const t = useLookTexts()
  const { viewportRef, originRef, viewport } = usePlaneViewport()
  // One coat can stand in several places, so the chosen copy is remembered, not just its coat.
  const [picked, setPicked] = useState<PlacedCoat | null>(null)
  // When the look changes from outside, the remembered copy no longer fits, and the coat's place
  // in SHAPES is taken.
  const selected = picked?.coat === look.coat ? picked : placeOf(look.coat)
  const [panned, setPanned] = useState<Point | null>(null)
  const camera = panned ?? selected
  // A ref, as the handlers read and change it between renders.
  const drag = useRef<{ readonly from: Point; readonly camera: Point; isMoved: boolean } | null>(
    null
  )
  const [isDragging, setDragging] = useState(false)

  const pick = (next: PlacedCoat): void => {
    setPicked(next)
    setPanned(null)
    // Pressing another copy of the worn coat moves the camera but reports nothing.
    if (next.coat !== look.coat) onPick(next.coat)
  }
  const onKeyDown = (event: KeyboardEvent): void => {
    const direction = directionOf(event.key)
    if (direction === null) return
    // Also while locked, so that the arrows don't scroll the page.
    event.preventDefault()
    if (!isLocked) pick(moveSelection(selected.coat, direction, camera))
  }
  const onPointerDown = (event: PointerEvent): void => {
    if (event.button !== 0) return
    // Keeps moves and release coming here when the pointer leaves the plane.
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { from: { x: event.clientX, y: event.clientY }, camera, isMoved: false }
    setDragging(true)
  }
  const onPointerMove = (event: PointerEvent): void => {
    if (!drag.current) return
    const x = event.clientX - drag.current.from.x
    const y = event.clientY - drag.current.from.y
    // Once moved it stays moved, so a drag that returns to its start isn't taken for a press.
    drag.current.isMoved ||= Math.hypot(x, y) >= DRAG_PX
    if (drag.current.isMoved) {
      // Counted from the start of the drag: a camera at x 200 and a pointer 30 px further right
      // give 170, so the plane follows the hand.
      setPanned({ x: drag.current.camera.x - x, y: drag.current.camera.y - y })
    }
  }
  const onPointerUp = (event: PointerEvent): void => {
    // Without a drag record this is false, so a release with no press before it picks nothing.
    const isPress = drag.current?.isMoved === false
    drag.current = null
    setDragging(false)
    if (!isPress || isLocked) return
    const box = event.currentTarget.getBoundingClientRect()
    // From window to plane: in a window 400 px wide, a press 300 px from its left edge lies 100 to
    // the right of the camera.
    const pressed = {
      x: camera.x + event.clientX - box.left - viewport.width / 2,
      y: camera.y + event.clientY - box.top - viewport.centerY
    }
    const [touched] = copiesAround(pressed, { x: TOUCH_PX, y: TOUCH_PX })
    if (touched) pick(touched)
  }
  // A step leads at most one tile further, and what comes into view meanwhile has to be there.
  const reach = { x: viewport.width / 2 + TILE_SIZE, y: viewport.height / 2 + TILE_SIZE }
  return (
    <div
      ref={viewportRef}
      role="slider"
      tabIndex={0}
      aria-label={t("axis.coat")}
      aria-valuemin={1}
      aria-valuemax={SHAPES.length}
      aria-valuenow={SHAPES.findIndex(({ coat }) => coat === look.coat) + 1}
      aria-valuetext={t(`word.${look.coat}`)}
      aria-disabled={isLocked}
      dir="ltr"
      onKeyDown={onKeyDown}
      onPointerDown={onPointerDown}
      onPointerMove={onPointerMove}
      onPointerUp={onPointerUp}
      onPointerCancel={onPointerUp}
      className="relative h-48 w-full touch-none overflow-hidden rounded-card-md bg-card-subtle inset-ring inset-ring-default outline-(--border-focus) select-none focus-visible:outline-2"
      style={{ cursor: isDragging ? "grabbing" : "grab" }}
    >
      <span ref={originRef} className="absolute top-1/2" />
      <div
        aria-hidden
        className={cn(
          "absolute start-0 top-0",
          !isDragging && "transition-transform duration-200 motion-reduce:transition-none"
        )}
        style={{
          transform: `translate(${viewport.width / 2 - camera.x}px, ${viewport.centerY - camera.y}px)`
        }}
      >
        {copiesAround(camera, reach).map(({ coat, x, y }) => (
          <span
            key={`${coat} ${x} ${y}`}
            className={cn(
              "absolute -translate-1/2 rounded-card-md p-2",
              x === selected.x && y === selected.y && "bg-card inset-ring inset-ring-control"
            )}
            style={{ left: x, top: y }}
          >
            <KivetAvatar
              botId={botId}
              name=""
              size="hover"
              state="idle"
              look={{ ...look, coat }}
              isStill
            />
          </span>
        ))}
      </div>
    </div>
  )
}

/**
 * SHAPES has to hold each coat, as the result is taken to be there.
 */
const placeOf = (coat: Coat): PlacedCoat => SHAPES.find((shape) => shape.coat === coat)!

function directionOf(key: string): 1 | -1 | null {
  if (key === "ArrowRight" || key === "ArrowDown") return 1
  return key === "ArrowLeft" || key === "ArrowUp" ? -1 : null
}

function usePlaneViewport() {
  const viewportRef = useRef<HTMLDivElement>(null)
  const originRef = useRef<HTMLSpanElement>(null)
  const [viewport, setViewport] = useState<PlaneViewport>(DEFAULT_VIEWPORT)
  // Measures after mounting and on each change of size; DEFAULT_VIEWPORT serves until then.
  useEffect(() => {
    const element = viewportRef.current!
    const measure = (): void => {
      const { clientWidth: width, clientHeight: height } = element
      // The origin span stands at half the height, so its offset is the middle, in the same pixels
      // as the plane.
      const centerY = originRef.current!.offsetTop
      // An element that isn't laid out measures zero, which says nothing about the room it will
      // have.
      setViewport(width === 0 || height === 0 ? DEFAULT_VIEWPORT : { width, height, centerY })
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return { viewportRef, originRef, viewport }
}
