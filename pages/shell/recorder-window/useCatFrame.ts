/*
 * Gives the frame of a small pixel cat that is to be drawn now, and moves on to the next one by an
 * interval. Where reduced motion is wanted, no interval runs and the still frame is returned.
 */
import { useEffect, useState } from "react"
import { useMediaQuery } from "../../base/design-system/index.ts"

/** Rows of pixels. */
type CatFrame = readonly string[]

const FRAME_MS = 700

const STILL_FRAME: CatFrame = [
  "#   #           ",
  "## ##    ###    ",
  "#####  ######   ",
  "# # # ########  ",
  "##### ########  ",
  " ### ########## ",
  "  ##############"
]
const withTail: CatFrame = [
  "#   #           ",
  "## ##    ###    ",
  "#####  ######   ",
  "# # # ######## #",
  "##### ######## #",
  " ### ###########",
  "  ############# "
]
/**
 * Makes a copy in which only the fourth row differs; STILL_FRAME itself stays unchanged.
 */
const withClosedEyes: CatFrame = STILL_FRAME.with(3, "##### ########  ")
const FRAMES: readonly CatFrame[] = [
  STILL_FRAME,
  withTail,
  STILL_FRAME,
  withTail,
  STILL_FRAME,
  withClosedEyes
]

/** Stands still for those who want nothing to move. */
export function useCatFrame(): CatFrame {
  const isStill = useMediaQuery("(prefers-reduced-motion: reduce)")
  const [index, setIndex] = useState(0)
  useEffect(() => {
    if (isStill) return undefined
    // The index wraps around: after 5 comes (5 + 1) % 6 = 0. A whole round takes 6 × 700 = 4200
    // ms.
    const timer = setInterval(() => setIndex((last) => (last + 1) % FRAMES.length), FRAME_MS)
    return () => clearInterval(timer)
  }, [isStill])
  return (isStill ? null : FRAMES[index]) ?? STILL_FRAME
}
