import type { HandleAnchor } from "../../gestures/Gesture.ts"
import { normalizedRotation } from "../../gestures/turning.ts"

/** From level on in steps of 45 degrees. Each serves the opposite direction, too. */
const RESIZE_CURSOR_CLASSES = [
  "cursor-ew-resize",
  "cursor-nwse-resize",
  "cursor-ns-resize",
  "cursor-nesw-resize"
] as const

// Slides keep their colours in the dark, and so does what lies on them.
const CORNER_CLASS =
  "size-4 before:absolute before:inset-1 before:rounded-[1px] before:border-[1.5px] before:border-[#3b82f6] before:bg-[white] before:shadow-sm"

/** Its cursor shows the direction as it looks on the screen. */
export function resizeHandleClass(
  { horizontal, vertical }: HandleAnchor,
  rotation: number
): string {
  const facing = (Math.atan2(vertical, horizontal) * 180) / Math.PI
  const step = Math.round(normalizedRotation(facing + rotation) / 45) % 4
  const look = horizontal === 0 ? "h-2" : vertical === 0 ? "w-2" : CORNER_CLASS
  return `${look} ${RESIZE_CURSOR_CLASSES[step]}`
}
