import { useHasLastedFor } from "../../base/wake/index.ts"

/** Who looks at an empty place for longer is told why. */
const SLOW_READ_MS = 5000

export const useIsOverdue = (isWaiting: boolean): boolean =>
  useHasLastedFor(isWaiting, SLOW_READ_MS)
