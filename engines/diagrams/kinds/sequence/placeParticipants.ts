/** Two columns that need to be so far apart at least. */
export interface Distance {
  readonly left: number
  readonly right: number
  readonly width: number
}

/** Gives each column its middle. `halves` are the widths from a middle to both sides, `gap` is between them. */
export function placeParticipants(
  halves: readonly number[],
  gap: number,
  distances: readonly Distance[]
): readonly number[] {
  const steps = halves.slice(1).map((half, index) => halves[index]! + half + gap)
  // Near columns first: what they need is there when the far ones ask. Of each pair only the widest counts.
  const widest = new Map<number, Distance>()
  for (const distance of distances) {
    const key = distance.left * halves.length + distance.right
    if (distance.width > (widest.get(key)?.width ?? 0)) widest.set(key, distance)
  }
  const sorted = [...widest.values()].toSorted((a, b) => a.right - a.left - (b.right - b.left))
  for (const { left, right, width } of sorted) {
    const present = steps.slice(left, right).reduce((sum, step) => sum + step, 0)
    const share = Math.max(0, width - present) / (right - left)
    for (let index = left; index < right; index++) steps[index]! += share
  }
  const middles = halves.slice(0, 1)
  for (const step of steps) middles.push(middles.at(-1)! + step)
  return middles
}
