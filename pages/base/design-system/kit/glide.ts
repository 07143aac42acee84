export type MotionSpeed = "fast" | "base" | "slow"

/** The timing of the tokens, for animations that a script starts. Zero under reduced motion. */
export function readMotionTiming(
  element: Element,
  speed: MotionSpeed
): { readonly duration: number; readonly easing: string } {
  const style = getComputedStyle(element)
  // In the built style sheet "260ms" has become ".26s".
  const duration = style.getPropertyValue(`--duration-${speed}`)
  return {
    duration: (Number.parseFloat(duration) || 0) * (duration.endsWith("ms") ? 1 : 1000),
    easing: style.getPropertyValue("--ease-out") || "ease-out"
  }
}

/**
 * Lets an element that stands in a new place come there from its old one, `fromX` and `fromY` pixels
 * away. Added to what still moves, so that a second change in between causes no jump.
 */
export function glide(element: Element, fromX: number, fromY: number, speed: MotionSpeed): void {
  if (fromX === 0 && fromY === 0) return
  element.animate(
    { translate: [`${fromX}px ${fromY}px`, "0 0"] },
    { ...readMotionTiming(element, speed), composite: "add" }
  )
}
