export interface CellState {
  readonly status: "active" | "transitioning" | "inactive"
  /** In milliseconds of the animation's clock. */
  readonly transitionStartTime: number | null
  readonly color: string
  readonly opacity: number
}

type CellLook = Pick<CellState, "color" | "opacity">

export interface CellLooks {
  readonly activeColor: string
  /** Of a cell that the voice has just left. */
  readonly transition: CellLook
  readonly inactive: CellLook
  readonly inactiveTransitionDurationMs: number
}

/** What becomes of a cell with the next frame. */
export function getCellState(
  previous: CellState | undefined,
  isActive: boolean,
  now: number,
  looks: CellLooks
): CellState {
  if (isActive) {
    return { status: "active", transitionStartTime: null, color: looks.activeColor, opacity: 1 }
  }
  if (previous?.status === "active") {
    return { status: "transitioning", transitionStartTime: now, ...looks.transition }
  }
  const start = previous?.transitionStartTime ?? null
  const isTransitioning = start !== null && now - start < looks.inactiveTransitionDurationMs
  return previous && isTransitioning
    ? previous
    : { status: "inactive", transitionStartTime: null, ...looks.inactive }
}
