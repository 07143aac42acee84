import type { CSSProperties } from "react"
import { TEMPLATE_COUNT } from "../templates/chonkTemplates.ts"

/** How far out the cards beside the one in front lie, as parts of the room that is left there. */
const PLACES = [0, 0.62, 0.92]

/** How many cards lie between, the shorter way round: the last one lies before the first. */
export function distanceOf(index: number, active: number): number {
  const half = Math.floor(TEMPLATE_COUNT / 2)
  return ((index - active + half + TEMPLATE_COUNT) % TEMPLATE_COUNT) - half
}

/** Where a card of the fan lies. `side` is 1 where the next one lies to the right. */
export function cardPlacement(distance: number, side: 1 | -1): CSSProperties {
  const steps = Math.abs(distance)
  const sign = Math.sign(distance) * side
  const isInSight = steps < PLACES.length
  const place = PLACES[steps] ?? PLACES.at(-1)!
  return {
    transform: [
      // Half of what the fan is wider than the card.
      `translateX(calc((50cqw - 50%) * ${sign * place}))`,
      `rotate(${sign * steps * 2}deg)`,
      `scale(${1 - steps * 0.06})`
    ].join(" "),
    zIndex: PLACES.length - steps,
    opacity: isInSight ? 1 : 0,
    visibility: isInSight ? "visible" : "hidden"
  }
}
