export interface KeyWalk {
  /** The place that has the focus, from 0; -1 for none. */
  readonly from: number
  readonly count: number
  /** In which direction things stand. Left out, all four arrows count. */
  readonly orientation?: "horizontal" | "vertical"
  /** Turns the arrows to the sides round. */
  readonly isRightToLeft?: boolean
  /** After the last comes the first. */
  readonly isRing?: boolean
}

/** Where an arrow key, Home or End leads among things in a line. Null for a key that means something else. */
export function findPlaceAfterKey(
  key: string,
  { from, count, orientation, isRightToLeft = false, isRing = false }: KeyWalk
): number | null {
  if (count === 0) return null
  if (key === "Home") return 0
  if (key === "End") return count - 1
  const isUpOrDown = key === "ArrowUp" || key === "ArrowDown"
  const isAside = key === "ArrowLeft" || key === "ArrowRight"
  if (!(isUpOrDown && orientation !== "horizontal") && !(isAside && orientation !== "vertical")) {
    return null
  }
  const isBack = key === "ArrowUp" || key === (isRightToLeft ? "ArrowRight" : "ArrowLeft")
  const place = isBack ? Math.max(from, 0) - 1 : from + 1
  return isRing ? (place + count) % count : Math.min(Math.max(place, 0), count - 1)
}
