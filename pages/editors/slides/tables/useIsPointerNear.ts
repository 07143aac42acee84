/*
 * Follows the pointer on the closest stage around the element and keeps only a boolean, so that
 * moves on the same side of the reach change no state.
 */
import { type RefObject, useEffect, useState } from "react"

/** Whether the pointer, over the stage, is at most so many pixels from an element. Never while something is dragged. */
export function useIsPointerNear(place: RefObject<HTMLElement | null>, reach: number): boolean {
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    const stage = place.current?.closest<HTMLElement>("[data-slide-stage]")
    if (!stage) return undefined
    const follow = ({ clientX, clientY, buttons }: PointerEvent): void => {
      const box = place.current?.getBoundingClientRect()
      if (!box) return
      // Zero between the two edges, otherwise the gap to the nearer one: 30 to the left and 40
      // above make a distance of 50.
      const x = Math.max(box.left - clientX, 0, clientX - box.right)
      const y = Math.max(box.top - clientY, 0, clientY - box.bottom)
      setIsNear(buttons === 0 && Math.hypot(x, y) <= reach)
    }
    const leave = (): void => setIsNear(false)
    stage.addEventListener("pointermove", follow)
    stage.addEventListener("pointerleave", leave)
    return () => {
      stage.removeEventListener("pointermove", follow)
      stage.removeEventListener("pointerleave", leave)
    }
  }, [place, reach])
  return isNear
}
