export type StepDirection = "forward" | "backward"

export interface SwitchStart {
  readonly count: number
  /** Whether the page that is open is the first of them. */
  readonly hasCurrent: boolean
  readonly direction: StepDirection
}

/** The first step leads away from the page that is open. */
export const firstSelection = ({ count, hasCurrent, direction }: SwitchStart): number =>
  direction === "backward" ? count - 1 : Math.min(hasCurrent ? 1 : 0, count - 1)

/** Goes round at the ends. */
export const stepSelection = (selected: number, count: number, direction: StepDirection): number =>
  (selected + (direction === "forward" ? 1 : count - 1)) % count
