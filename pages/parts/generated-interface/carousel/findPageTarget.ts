/** How much of what is seen moves on with one press: the last picture of a page begins the next one. */
const SCROLL_STEP = 0.8

export interface CarouselScroll {
  /** Where the carousel comes to rest, from its start. */
  readonly snapPoints: readonly number[]
  readonly position: number
  readonly width: number
}

/** Where a page further in a direction (1 or -1) begins. */
export function findPageTarget(
  { snapPoints, position, width }: CarouselScroll,
  direction: 1 | -1
): number | undefined {
  const selected = findNearest(snapPoints, position)
  const target = findNearest(snapPoints, position + direction * width * SCROLL_STEP)
  // A picture that is wider than the step would hold the carousel back.
  return snapPoints[target === selected ? selected + direction : target]
}

function findNearest(snapPoints: readonly number[], position: number): number {
  const distances = snapPoints.map((point) => Math.abs(point - position))
  return distances.indexOf(Math.min(...distances))
}
