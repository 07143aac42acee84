import type { CSSProperties } from "react"
import { isQuarterTurn } from "./placedRect.ts"

/**
 * Of an element in the middle of its frame, turned there. Nearer to a side than upright it is as wide as the frame is
 * high. The frame has to be a container of queries for its size.
 */
export function getTurnedFrameStyle(transform: string, degrees: number): CSSProperties {
  const [width, height] = isQuarterTurn(degrees) ? ["100cqh", "100cqw"] : ["100cqw", "100cqh"]
  return {
    position: "absolute",
    left: "50%",
    top: "50%",
    width,
    height,
    transform: `translate(-50%, -50%) ${transform}`
  }
}
