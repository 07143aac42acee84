import { useRef, useState, type KeyboardEvent, type PointerEvent, type RefObject } from "react"

export type SheetSide = "left" | "right"

export interface SheetResizeOptions {
  /** Pixels by which an arrow key widens or narrows the sheet. */
  readonly keyboardStep?: number | undefined
}

/** Pixels; as wide as the dock. */
const INITIAL_WIDTH = 476
const MIN_WIDTH = 320
/** Part of the page stays in sight, and can be pressed to close the sheet. */
const MIN_PAGE_WIDTH = 48
const SHEET_RESIZE_KEYBOARD_STEP = 24

function maxWidth(): number {
  return Math.max(MIN_WIDTH, window.innerWidth - MIN_PAGE_WIDTH)
}

function clampWidth(width: number): number {
  return Math.min(maxWidth(), Math.max(MIN_WIDTH, width))
}

/** The width of a sheet, and the props of the edge that changes it. */
export function useSheetWidth(
  panel: RefObject<HTMLElement | null>,
  side: SheetSide,
  resizable: boolean | SheetResizeOptions
) {
  const [width, setWidth] = useState(INITIAL_WIDTH)
  const dragStart = useRef({ x: 0, width })
  // Away from the window's edge is wider.
  const sign = side === "right" ? -1 : 1
  const { keyboardStep = SHEET_RESIZE_KEYBOARD_STEP } =
    typeof resizable === "object" ? resizable : {}

  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    if (!resizable || event.button !== 0) return
    event.preventDefault()
    event.currentTarget.focus({ preventScroll: true })
    event.currentTarget.setPointerCapture(event.pointerId)
    dragStart.current = { x: event.clientX, width: panel.current?.offsetWidth ?? width }
  }
  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    if (!resizable || !event.currentTarget.hasPointerCapture(event.pointerId)) return
    const { x, width } = dragStart.current
    setWidth(clampWidth(width + (event.clientX - x) * sign))
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const direction = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
    if (!resizable || !direction) return
    event.preventDefault()
    // The window may have become narrower than the sheet was.
    setWidth((latest) => clampWidth(clampWidth(latest) + direction * sign * keyboardStep))
  }
  const handleProps = {
    "aria-valuenow": width,
    "aria-valuemin": MIN_WIDTH,
    "aria-valuemax": maxWidth(),
    onPointerDown,
    onPointerMove,
    onKeyDown
  }
  return { width, handleProps }
}
