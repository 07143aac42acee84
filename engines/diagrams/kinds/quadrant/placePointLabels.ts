/*
 * Chooses one of four places for the label of each dot and returns the label centres in the order
 * of the dots. A place is weighed against the obstacles, all dots and the labels placed before it,
 * so earlier dots choose first.
 */
import type { Point, Size } from "../../graph/Graph.ts"
import { limits } from "../../limits.ts"

interface Dot extends Point {
  readonly radius: number
}

export interface Area {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

/** Below, above, right or left of its dot: where a label meets the fewest other things. */
export function placePointLabels(
  dots: readonly Dot[],
  labels: readonly Size[],
  area: Area,
  obstacles: readonly Area[]
): readonly Point[] {
  const taken: Area[] = [
    ...obstacles,
    ...dots.map(({ x, y, radius }) => ({
      left: x - radius,
      right: x + radius,
      top: y - radius,
      bottom: y + radius
    }))
  ]
  return dots.map(({ x, y, radius }, index) => {
    const { width, height } = labels[index]!
    // Above the limit the labels simply go below their dots, as weighing each against all the
    // others grows with the square of the count.
    if (dots.length > limits.placedLabels) return { x, y: y + radius + 3 + height / 2 }
    const places = [
      { x, y: y + radius + 3 + height / 2 },
      { x, y: y - radius - 3 - height / 2 },
      { x: x + radius + 5 + width / 2, y },
      { x: x - radius - 5 - width / 2, y }
    ]
    const boxAt = (place: Point): Area => ({
      left: place.x - width / 2,
      right: place.x + width / 2,
      top: place.y - height / 2,
      bottom: place.y + height / 2
    })
    const cost = (place: Point) => {
      const box = boxAt(place)
      const isOutside =
        box.left < area.left ||
        box.right > area.right ||
        box.top < area.top ||
        box.bottom > area.bottom
      const meets = taken.filter(
        (other) =>
          box.left < other.right &&
          box.right > other.left &&
          box.top < other.bottom &&
          box.bottom > other.top
      )
      // Crossing the edge weighs as much as meeting two things: an outside place that meets one
      // costs 3 and loses to an inside place that meets two.
      return meets.length + (isOutside ? 2 : 0)
    }
    // On a tie the earlier place stays, so below is preferred, then above, right and left.
    const best = places.reduce((one, other) => (cost(other) < cost(one) ? other : one))
    taken.push(boxAt(best))
    return best
  })
}
