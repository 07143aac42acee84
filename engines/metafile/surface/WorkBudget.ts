/** What drawing may cost, counted in pixels that are mixed one by one. */
export interface WorkBudget {
  /** False when the work must not be done. */
  takePixels(count: number): boolean
}
